using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class VehicleColliderTests
{
    /// <summary>Distance in metres between neighbouring shots in the grid of test shots.</summary>
    private const float ShotSpacing = 0.12f;

    [Theory]
    [InlineData(10101)]
    [InlineData(10102)]
    [InlineData(10107)]
    [InlineData(10109)]
    [InlineData(10103)]
    [InlineData(10104)]
    [InlineData(10106)]
    [InlineData(10108)]
    public void Colliders_match_the_visible_vehicle(int id)
    {
        const int wide = 40, high = 60, away = 12;
        using var field = new Battlefield();
        var vehicle = field.AddVehicle(WalkingDriveTests.GetTank(id), isMine: false);
        field.Advance(0.1);
        var (drawn, struck, both) = (0, 0, 0);
        foreach (var degrees in new[] { 0, 45, 90, 150, 180 })
        {
            var way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(0, degrees, 0)));
            var (right, seen) = (Vector3.Cross(Vector3.UnitY, way), GetCoveredCells(vehicle, way));
            drawn += seen.Count;
            for (var y = 0; y < high; y++)
                for (var x = -wide; x < wide; x++)
                {
                    var from = vehicle.Node.Position
                        + right * (x * ShotSpacing) + Vector3.UnitY * (y * ShotSpacing) - way * away;
                    var isHit = Rays.Raycast(
                        from, way, 2 * away, GameLayerUtils.GetShellRaycastLayerMask(), out var hit);
                    if (!isHit || !vehicle.IsItMyChild(hit.Collider.Node)) continue;
                    struck++;
                    if (seen.Contains((x, y))) both++;
                }
        }
        Assert.InRange((float)both / drawn, 0.75f, 1);
        Assert.InRange((float)both / struck, 0.68f, 1);
    }

    /// <summary>Returns the grid cells that the vehicle covers when seen from this direction.</summary>
    private static HashSet<(int X, int Y)> GetCoveredCells(VehicleController vehicle, Vector3 way)
    {
        var model = vehicle.lod0_tank!.Get<Model>()!;
        var right = Vector3.Cross(Vector3.UnitY, way);
        var origin = vehicle.Node.Position;
        var mesh = model.Mesh!;
        var points = mesh.Vertices
            .Select(corner => model.Joints![corner.Joint].ToWorld(corner.Position) - origin)
            .Select(at => new Vector2(Vector3.Dot(at, right), at.Y) / ShotSpacing)
            .ToArray();
        HashSet<(int, int)> seen = [];
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var first = mesh.Vertices[mesh.Indices[i]];
            var isRotor = model.Joints![first.Joint].Name.StartsWith("Rotor", StringComparison.Ordinal);
            if (first.Thin != 0 || isRotor) continue;
            var a = points[mesh.Indices[i]];
            var b = points[mesh.Indices[i + 1]];
            var c = points[mesh.Indices[i + 2]];
            var low = Vector2.Min(a, Vector2.Min(b, c));
            var high = Vector2.Max(a, Vector2.Max(b, c));
            for (var y = (int)MathF.Ceiling(low.Y); y <= high.Y; y++)
                for (var x = (int)MathF.Ceiling(low.X); x <= high.X; x++)
                {
                    var at = new Vector2(x, y);
                    var (p, q, r) =
                        (Side(a, b, at), Side(b, c, at), Side(c, a, at));
                    if ((p >= 0 && q >= 0 && r >= 0) || (p <= 0 && q <= 0 && r <= 0))
                        seen.Add((x, y));
                }
        }
        return seen;

        static float Side(Vector2 from, Vector2 to, Vector2 at) =>
            (to.X - from.X) * (at.Y - from.Y) - (to.Y - from.Y) * (at.X - from.X);
    }
}
