namespace Fenwaith.Game;

/// <summary>
/// A tree, pillar or fence that falls over when a vehicle drives into it. Fallen trees stay until the end of the battle, while everything
/// else sinks into the ground. A falling object no longer blocks shots or the line of sight.
/// </summary>
public sealed class FallingProp : Breakable
{
    private const float SinkingSeconds = 3;

    /// <summary>
    /// Angle of a fallen object from upright, in degrees, on level ground. Less than 90, because branches keep the trunk off the ground.
    /// </summary>
    private const float FallenDegrees = 84;

    public float FallSeconds { get; init; } = 1.1f;

    /// <summary>Seconds on the ground until the object sinks. Null if it never does.</summary>
    public float? LyingSeconds { get; init; }

    /// <summary>How far the object sinks until it is hidden, in metres.</summary>
    public float SinkDepth { get; init; } = 1.2f;

    /// <summary>Whether the object only falls to its front or back, like a fence.</summary>
    public bool FallsForwardOrBack { get; init; }

    /// <summary>Effect that is shown when the object is hit.</summary>
    public required Template Splinters { get; init; }

    /// <summary>Effect that is shown when the object reaches the ground.</summary>
    public required Template Dust { get; init; }

    /// <summary>Height of the object in metres, from its foot to its top.</summary>
    public required float Height { get; init; }

    /// <summary>The sound of the object hitting the ground. Heavy objects have a lower pitch.</summary>
    public required Sound? CrashSound { get; init; }
    public (float Low, float High) Pitch { get; init; } = (0.8f, 1.2f);
    public float Volume { get; init; } = 1;

    protected override void StartBreaking(int heading)
    {
        Node.Get<Collider>()?.IsEnabled = false;
        ExplosionManager.Instance?.CreateSmokeEffect(Splinters, Node.Position);
        Begin(Fall(GetFallDirection(heading)));
    }

    protected override void ShowRemains(int heading)
    {
        if (LyingSeconds != null)
        {
            base.ShowRemains(heading);
            return;
        }
        Node.Get<Collider>()?.IsEnabled = false;
        var way = GetFallDirection(heading);
        TiltTo(Node.Rotation, way, GetFallenAngle(way));
    }

    private Vector3 GetFallDirection(int heading)
    {
        var way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(0, heading, 0)));
        if (!FallsForwardOrBack) return way;
        return Vector3.Dot(way, Node.Forward) > 0 ? Node.Forward : -Node.Forward;
    }

    private IEnumerator<Wait> Fall(Vector3 way)
    {
        var (foot, upright, fallen) = (Node.Position, Node.Rotation, GetFallenAngle(way));
        for (var time = 0f; time < FallSeconds; time += Clock.Delta)
        {
            var part = time / FallSeconds;
            TiltTo(upright, way, fallen * part * part);
            yield return Wait.Frames(1);
        }
        TiltTo(upright, way, fallen);
        ExplosionManager.Instance?.CreateSmokeEffect(Dust, foot + way * (Height * 0.7f));
        if (!FallsForwardOrBack || BreakableList.Instance?.IsNextFenceAudible() != false) PlayCrash(foot);
        if (LyingSeconds is not { } seconds) yield break;
        yield return Wait.Seconds(seconds);
        for (var time = 0f; time < SinkingSeconds; time += Clock.Delta)
        {
            Node.Position = foot - Vector3.UnitY * (SinkDepth * time / SinkingSeconds);
            yield return Wait.Frames(1);
        }
        Node.Destroy();
    }

    /// <summary>Calculates how far the object tilts until it lies on the ground, in degrees. The ground may slope up or down.</summary>
    private float GetFallenAngle(Vector3 way)
    {
        var foot = Node.Position;
        var rise = (Terrain.Active?.HeightAt(foot + way * Height) ?? foot.Y) - foot.Y;
        return FallenDegrees - float.RadiansToDegrees(MathF.Atan2(rise, Height));
    }

    private void TiltTo(Quaternion upright, Vector3 way, float degrees)
    {
        var hinge = Vector3.Cross(Vector3.UnitY, way);
        Node.Rotation = Quaternion.CreateFromAxisAngle(hinge, float.DegreesToRadians(degrees)) * upright;
    }

    private void PlayCrash(Vector3 foot)
    {
        var volume = MathUtils.RandomRange(Volume * 0.7f, Volume);
        var pitch = MathUtils.RandomRange(Pitch.Low, Pitch.High);
        GameAudioManager.Instance.PlayAudioClipAtPoint(CrashSound, foot, volume, pitch);
    }
}
