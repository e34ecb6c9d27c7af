namespace Fenwaith.Game;

/// <summary>
/// A tree, a pillar or a fence that falls away from whoever drives into it. Trees lie there until the battle is over, all else sinks
/// into the ground. From the first touch on it stops neither shots nor sight.
/// </summary>
public sealed class FallingProp : Breakable
{
    private const float SinkingSeconds = 3;

    /// <summary>Degrees from upright on level ground: crown and branches hold it up a little.</summary>
    private const float Fallen = 84;

    public float FallSeconds { get; init; } = 1.1f;

    /// <summary>None: it never sinks.</summary>
    public float? LyingSeconds { get; init; }

    /// <summary>Metres that hide it when it lies.</summary>
    public float Depth { get; init; } = 1.2f;

    /// <summary>A fence falls to one of its sides, however it is hit.</summary>
    public bool IsFlat { get; init; }

    /// <summary>What flies up where it is hit, and the dust where it comes down.</summary>
    public required Template Splinters { get; init; }
    public required Template Dust { get; init; }

    /// <summary>Metres from its foot to the dust.</summary>
    public required float Height { get; init; }

    /// <summary>Heard when it comes down: the heavier it is, the lower.</summary>
    public required Sound? Crash { get; init; }
    public (float Low, float High) Pitch { get; init; } = (0.8f, 1.2f);
    public float Volume { get; init; } = 1;

    protected override void GiveWay(int heading)
    {
        Node.Get<Collider>()?.IsEnabled = false;
        ExplosionManager.Instance?.CreateSmokeEffect(Splinters, Node.Position);
        Begin(Fall(WayOf(heading)));
    }

    protected override void HaveGivenWay(int heading)
    {
        if (LyingSeconds != null)
        {
            base.HaveGivenWay(heading);
            return;
        }
        Node.Get<Collider>()?.IsEnabled = false;
        var way = WayOf(heading);
        Lean(Node.Rotation, way, AngleOnGround(way));
    }

    private Vector3 WayOf(int heading)
    {
        var way = Vector3.Transform(Vector3.UnitZ, Turns.FromAngles(new(0, heading, 0)));
        if (!IsFlat) return way;
        return Vector3.Dot(way, Node.Forward) > 0 ? Node.Forward : -Node.Forward;
    }

    private IEnumerator<Wait> Fall(Vector3 way)
    {
        var (foot, upright, fallen) = (Node.Position, Node.Rotation, AngleOnGround(way));
        for (var time = 0f; time < FallSeconds; time += Clock.Delta)
        {
            var part = time / FallSeconds;
            Lean(upright, way, fallen * part * part);
            yield return Wait.Frames(1);
        }
        Lean(upright, way, fallen);
        ExplosionManager.Instance?.CreateSmokeEffect(Dust, foot + way * (Height * 0.7f));
        if (!IsFlat || BreakableList.Instance?.IsFenceHeard() != false) PlayCrash(foot);
        if (LyingSeconds is not { } seconds) yield break;
        yield return Wait.Seconds(seconds);
        for (var time = 0f; time < SinkingSeconds; time += Clock.Delta)
        {
            Node.Position = foot - Vector3.UnitY * (Depth * time / SinkingSeconds);
            yield return Wait.Frames(1);
        }
        Node.Destroy();
    }

    /// <summary>Degrees from upright until it lies, also up or down a slope.</summary>
    private float AngleOnGround(Vector3 way)
    {
        var foot = Node.Position;
        var rise = (Terrain.Active?.HeightAt(foot + way * Height) ?? foot.Y) - foot.Y;
        return Fallen - float.RadiansToDegrees(MathF.Atan2(rise, Height));
    }

    private void Lean(Quaternion upright, Vector3 way, float degrees)
    {
        var hinge = Vector3.Cross(Vector3.UnitY, way);
        Node.Rotation = Quaternion.CreateFromAxisAngle(hinge, float.DegreesToRadians(degrees)) * upright;
    }

    private void PlayCrash(Vector3 foot)
    {
        var volume = MathUtils.RandomRange(Volume * 0.7f, Volume);
        var pitch = MathUtils.RandomRange(Pitch.Low, Pitch.High);
        GameAudioManager.Instance.PlayAudioClipAtPoint(Crash, foot, volume, pitch);
    }
}
