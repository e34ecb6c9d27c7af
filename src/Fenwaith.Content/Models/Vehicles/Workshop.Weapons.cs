namespace Fenwaith.Content;

public sealed partial class Workshop
{
    /// <summary>Barrels of the cannon: one up to tier 5, then two, and four from tier 9.</summary>
    private int Barrels => _design.Tier >= 9 ? 4 : _design.Tier >= 6 ? 2 : 1;

    private void Cannon(Vector3 mount, float length, float calibre, int barrels, float spread = 2.6f)
    {
        byte keep = _mesh.Joint;
        _mesh.Joint = Gun;
        if (_isFar) (calibre, barrels) = (calibre * (1 + 0.3f * (barrels - 1)), 1); // several barrels melt into one
        for (int i = 0; i < barrels; i++)
        {
            float x = barrels == 1 ? 0 : (i % 2 - 0.5f) * calibre * spread;
            float y = barrels <= 2 ? 0 : (i / 2 - 0.5f) * calibre * spread;
            var at = mount + new Vector3(x, y, 0);
            Barrel(at, length, calibre);
            _muzzles.Add(at + Vector3.UnitZ * length);
        }
        _mesh.Joint = keep;
    }

    private void Barrel(Vector3 at, float length, float r)
    {
        int n = _isFar ? 4 : 6;
        _mesh.Use(Paints.Gunmetal);
        if (_isFar) _mesh.Turned(at, Vector3.UnitZ, n, new Vector2(0, r * 1.6f), new Vector2(length, r * 1.1f));
        else if (_design.Nation == 1) // plain tube with a bulb
            _mesh.Turned(at, Vector3.UnitZ, n, i => i == 0 ? _paints.Second : null, new(0, r * 1.8f), new(length * 0.34f, r * 1.5f), new(length * 0.36f, r), new(length * 0.82f, r * 0.95f), new(length * 0.85f, r * 1.55f), new(length, r * 1.4f));
        else if (_design.Nation == 2) // slim tube with a two-chamber brake
            _mesh.Turned(at, Vector3.UnitZ, n, i => i == 0 ? _paints.Second : null, new(0, r * 1.7f), new(length * 0.25f, r * 1.7f), new(length * 0.27f, r), new(length * 0.8f, r * 0.85f), new(length * 0.82f, r * 1.8f), new(length * 0.9f, r), new(length * 0.93f, r * 1.8f), new(length, r * 1.6f));
        else // thick sleeve, short muzzle
            _mesh.Turned(at, Vector3.UnitZ, n, i => i <= 1 ? _paints.Second : null, new(0, r * 1.4f), new(length * 0.1f, r * 1.9f), new(length * 0.52f, r * 1.9f), new(length * 0.56f, r * 1.1f), new(length * 0.9f, r * 1.1f), new(length * 0.92f, r * 1.5f), new(length, r * 1.5f));
        if (_isFar) return;
        _mesh.Use(Paints.Gap);
        _mesh.Dot(at + Vector3.UnitZ * (length + 0.004f), Vector3.UnitZ, r * 0.9f, 6);
    }

    /// <summary>Rocket tubes: 2, 4, 6 or 9 by tier.</summary>
    private void RocketBox(Vector3 centre, float size)
    {
        var (columns, rows) = _design.Tier switch { <= 2 => (1, 2), <= 5 => (2, 2), <= 7 => (2, 3), _ => (3, 3) };
        float cell = size / 3;
        var box = new Vector3(columns * cell + 0.1f, rows * cell + 0.1f, size * 1.7f);
        Second();
        _mesh.Box(centre, box, 0.04f);
        _mesh.Use(_paints.Accent);
        _mesh.Box(centre + new Vector3(0, 0, -box.Z * 0.18f), new(box.X + 0.03f, box.Y + 0.03f, 0.09f));
        if (_isFar) return;
        for (int i = 0; i < columns * rows; i++)
        {
            var at = centre + new Vector3((i % columns - (columns - 1) / 2f) * cell, (i / columns - (rows - 1) / 2f) * cell, box.Z / 2);
            _mesh.Use(Paints.Gap);
            _mesh.Dot(at + Vector3.UnitZ * 0.006f, Vector3.UnitZ, cell * 0.44f, 6);
            _mesh.Use(_paints.Light);
            _mesh.Dot(at + Vector3.UnitZ * 0.012f, Vector3.UnitZ, cell * 0.2f, 4);
        }
    }
}
