/** Draws the jobs without any map service, so that it works without a network. */
export const mapPage = `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Jobs</title>
<style>
  body { margin: 0; font: 16px sans-serif; background: #dfeaf0; }
  svg { display: block; width: 100vw; height: 100vh; }
  text { font-size: 13px; paint-order: stroke; stroke: #fff; stroke-width: 3px; }
</style>
</head>
<body>
<svg id="map"></svg>
</body>
<script>
  const map = document.getElementById('map');
  const draw = (name, values, text) => {
    const shape = document.createElementNS('http://www.w3.org/2000/svg', name);
    Object.entries(values).forEach(([key, value]) => shape.setAttribute(key, value));
    shape.textContent = text ?? '';
    map.append(shape);
  };
  const show = () => {
    map.replaceChildren();
    const points = window.jobs ?? [];
    const lat = points.map((job) => job.latitude), lng = points.map((job) => job.longitude);
    const place = (value, all, size) => {
      const low = Math.min(...all), high = Math.max(...all);
      return high === low ? size / 2 : 40 + ((value - low) / (high - low)) * (size - 80);
    };
    for (const job of points) {
      const cx = place(job.longitude, lng, innerWidth);
      const cy = innerHeight - place(job.latitude, lat, innerHeight);
      draw('circle', { cx, cy, r: 9, fill: job.overdueDays > 0 ? '#c62828' : '#00ace9' });
      const label = cx > innerWidth / 2 ? { x: cx - 13, 'text-anchor': 'end' } : { x: cx + 13 };
      draw('text', { ...label, y: cy + 5 }, [job.no, job.name].filter(Boolean).join(' - '));
    }
  };
  addEventListener('resize', show);
  show();
</script>
</html>`;
