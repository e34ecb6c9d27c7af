namespace Fenwaith.Game;

// How it feels the ground below its four corners.
public sealed partial class WalkParameters
{
    private const int Corners = 4;
    private const float EyeHeight = 1.5f, KneeHeight = 0.5f, NearGround = 2.5f, SlowTurn = 0.01f, Fall = 20, SameStep = 1;

    private static readonly int _footing = GameLayerUtils.GetRaycastLayerMaskWithWreck(), _things = GameLayerUtils.GetTankRaycastLayerMask();

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel)
    {
        var normal = FeelNormal();
        if (lastAverageNormal != default && normal != default && Turns.Degrees(normal, lastAverageNormal) > maxDeltaAngleAverageNormal)
            normal = Vector3.Normalize(Turns.Towards(lastAverageNormal, normal, SlowTurn));
        return lastAverageNormal = normal;
    }

    public override Vector3 GetDynamicHeight()
    {
        if (robotBase == null) return default;
        Span<float> heights = stackalloc float[Corners];
        var highest = float.MinValue;
        for (var i = 0; i < Corners; i++)
        {
            var corner = robotBase[i].Position;
            heights[i] = Below(corner + Vector3.UnitY * KneeHeight, -Node.Up, _things, out var ground) ? corner.Y - (ground.Distance - KneeHeight) : GetTerrainHeight(corner);
            highest = Math.Max(highest, heights[i]);
        }
        var (sum, count) = (0f, 0);
        foreach (var height in heights)
        {
            if (height <= highest - SameStep) continue; // this corner hangs over an edge
            sum += height;
            count++;
        }
        var missing = sum / count - Node.Position.Y;
        var step = missing < -SameStep ? -Fall * Clock.Delta : Clock.Delta * missing / verticalCompensationTime;
        return new(0, MathF.Abs(step) < MathF.Abs(missing) ? step : missing, 0);
    }

    /// <summary>Across the four corners while all stand near the ground, else right below.</summary>
    private Vector3 FeelNormal()
    {
        if (robotBase == null) return default;
        Span<Vector3> points = stackalloc Vector3[Corners];
        for (var i = 0; i < Corners; i++)
        {
            var corner = robotBase[i].Position;
            points[i] = corner with { Y = GetTerrainHeight(corner) };
            if (!Below(corner + Vector3.UnitY * EyeHeight, -Vector3.UnitY, _footing, out var ground)) continue;
            if (ground.Distance > NearGround) return Below(Node.Position + Node.Up * EyeHeight, -Node.Up, _things, out var middle) ? middle.Normal : default;
            points[i] = ground.Point;
        }
        var normal = Vector3.Cross(points[0] - points[3], points[1] - points[2]);
        return normal == default ? default : Vector3.Normalize(normal.Y < 0 ? -normal : normal);
    }
}
