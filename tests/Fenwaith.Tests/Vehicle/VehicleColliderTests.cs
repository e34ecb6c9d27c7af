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
    public void Colliders_match_the_visible_vehicle(int tankId)
    {
        const int halfColumnCount = 40, rowCount = 60, startDistance = 12;
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), isMine: false);
        battlefield.Advance(0.1);
        var (visibleCount, hitCount, matchCount) = (0, 0, 0);
        foreach (var yaw in new[] { 0, 45, 90, 150, 180 })
        {
            var direction = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(0, yaw, 0)));
            var (right, coveredCells) = (Vector3.Cross(Vector3.UnitY, direction), GetCoveredCells(vehicle, direction));
            visibleCount += coveredCells.Count;
            for (var y = 0; y < rowCount; y++)
                for (var x = -halfColumnCount; x < halfColumnCount; x++)
                {
                    var startPoint = vehicle.Node.Position
                        + right * (x * ShotSpacing) + Vector3.UnitY * (y * ShotSpacing) - direction * startDistance;
                    var isHit = Rays.Raycast(
                        startPoint, direction, 2 * startDistance, GameLayers.ShellMask, out var hit);
                    if (!isHit || !vehicle.IsItMyChild(hit.Collider.Node)) continue;
                    hitCount++;
                    if (coveredCells.Contains((x, y))) matchCount++;
                }
        }
        Assert.InRange((float)matchCount / visibleCount, 0.75f, 1);
        Assert.InRange((float)matchCount / hitCount, 0.68f, 1);
    }

    /// <summary>Returns the grid cells that the vehicle covers when seen from this direction.</summary>
    private static HashSet<(int X, int Y)> GetCoveredCells(VehicleController vehicle, Vector3 direction)
    {
        var model = vehicle.IntactModel!.Get<Model>()!;
        var right = Vector3.Cross(Vector3.UnitY, direction);
        var origin = vehicle.Node.Position;
        var mesh = model.Mesh!;
        var cellPositions = mesh.Vertices
            .Select(vertex => model.Joints![vertex.Joint].ToWorld(vertex.Position) - origin)
            .Select(position => new Vector2(Vector3.Dot(position, right), position.Y) / ShotSpacing)
            .ToArray();
        HashSet<(int, int)> coveredCells = [];
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var firstVertex = mesh.Vertices[mesh.Indices[i]];
            var isRotor = model.Joints![firstVertex.Joint].Name.StartsWith("Rotor", StringComparison.Ordinal);
            if (firstVertex.IsThin || isRotor) continue;
            var a = cellPositions[mesh.Indices[i]];
            var b = cellPositions[mesh.Indices[i + 1]];
            var c = cellPositions[mesh.Indices[i + 2]];
            var min = Vector2.Min(a, Vector2.Min(b, c));
            var max = Vector2.Max(a, Vector2.Max(b, c));
            for (var y = (int)MathF.Ceiling(min.Y); y <= max.Y; y++)
                for (var x = (int)MathF.Ceiling(min.X); x <= max.X; x++)
                {
                    var position = new Vector2(x, y);
                    var (sideOfAB, sideOfBC, sideOfCA) =
                        (GetSideOfEdge(a, b, position), GetSideOfEdge(b, c, position), GetSideOfEdge(c, a, position));
                    if ((sideOfAB >= 0 && sideOfBC >= 0 && sideOfCA >= 0) || (sideOfAB <= 0 && sideOfBC <= 0 && sideOfCA <= 0))
                        coveredCells.Add((x, y));
                }
        }
        return coveredCells;

        static float GetSideOfEdge(Vector2 startPoint, Vector2 endPoint, Vector2 position) =>
            (endPoint.X - startPoint.X) * (position.Y - startPoint.Y) - (endPoint.Y - startPoint.Y) * (position.X - startPoint.X);
    }
}
