namespace Fenwaith.Game;

/// <summary>
/// A tree, a pillar or a fence that falls away from whoever drives into it, lies there and may sink into the ground later. From
/// the first touch on it stops neither shots nor sight.
/// </summary>
public sealed class FallingProp : Breakable
{
    private const float SinkingSeconds = 3, Fallen = 84;

    public float FallSeconds { get; init; } = 1.1f;
    public required float LyingSeconds { get; init; }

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
        var way = Vector3.Transform(Vector3.UnitZ, Turns.FromAngles(new(0, heading, 0)));
        if (IsFlat) way = Vector3.Dot(way, Node.Forward) > 0 ? Node.Forward : -Node.Forward;
        Begin(Fall(way));
    }

    private IEnumerator<Wait> Fall(Vector3 way)
    {
        var (foot, upright) = (Node.Position, Node.Rotation);
        var hinge = Vector3.Cross(Vector3.UnitY, way);
        for (var time = 0f; time < FallSeconds; time += Clock.Delta)
        {
            Lean(time / FallSeconds);
            yield return Wait.Frames(1);
        }
        Lean(1);
        ExplosionManager.Instance?.CreateSmokeEffect(Dust, foot + way * (Height * 0.7f));
        if (!IsFlat || BreakableList.Instance?.IsFenceHeard() != false) PlayCrash(foot);
        yield return Wait.Seconds(LyingSeconds);
        for (var time = 0f; time < SinkingSeconds; time += Clock.Delta)
        {
            Node.Place(foot - Vector3.UnitY * (Depth * time / SinkingSeconds), Node.Rotation);
            yield return Wait.Frames(1);
        }
        Node.Destroy();

        void Lean(float part)
        {
            var angle = float.DegreesToRadians(Fallen) * part * part;
            Node.Place(foot, Quaternion.CreateFromAxisAngle(hinge, angle) * upright);
        }
    }

    private void PlayCrash(Vector3 foot)
    {
        var volume = MathUtils.RandomRange(Volume * 0.7f, Volume);
        var pitch = MathUtils.RandomRange(Pitch.Low, Pitch.High);
        GameAudioManager.Instance.PlayAudioClipAtPoint(Crash, foot, volume, pitch);
    }
}
