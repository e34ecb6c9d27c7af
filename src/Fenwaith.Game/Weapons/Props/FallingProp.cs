namespace Fenwaith.Game;

/// <summary>
/// A tree, pillar or fence that falls over when a vehicle drives into it. Fallen trees stay until the end of the battle, while everything
/// else sinks into the ground. A falling object no longer blocks shots or the line of sight.
/// </summary>
public sealed class FallingProp : Breakable
{
    private const float SinkingSeconds = 3;

    /// <summary>Where dust rises from a fallen object, as a fraction of its height.</summary>
    private const float DustHeightFraction = 0.7f;

    /// <summary>Degrees by which an object falls on level ground. Less than 90, because branches keep the trunk off the ground.</summary>
    private const float FallenDegrees = 84;

    public float FallSeconds { get; init; } = 1.1f;

    /// <summary>Seconds on the ground until the object sinks. Null for trees, which never do.</summary>
    public float? LyingSeconds { get; init; }

    public float SinkDepth { get; init; } = 1.2f; // how far the object sinks until it is hidden, in metres

    /// <summary>Fences only fall forwards or backwards, and some of them without a sound.</summary>
    public bool IsFence { get; init; }
    public required Template SplinterEffect { get; init; }
    public required Template DustEffect { get; init; }
    public required float Height { get; init; } // height of the object in metres, from its foot to its top

    /// <summary>The sound of the object hitting the ground. Heavy objects have a lower pitch.</summary>
    public required Sound? CrashSound { get; init; }
    public (float Min, float Max) Pitch { get; init; } = (0.8f, 1.2f);
    public float Volume { get; init; } = 1;

    protected override void StartBreaking(int heading)
    {
        Node.Get<Collider>()?.IsEnabled = false;
        ExplosionManager.Instance?.ShowEffect(SplinterEffect, Node.Position);
        Begin(FallOver(GetFallDirection(heading)));
    }

    protected override void ShowRemains(int heading)
    {
        var hasSunk = LyingSeconds != null;
        if (hasSunk)
        {
            base.ShowRemains(heading);
            return;
        }
        Node.Get<Collider>()?.IsEnabled = false;
        var direction = GetFallDirection(heading);
        TiltTo(Node.Rotation, direction, GetFallenAngle(direction));
    }

    private Vector3 GetFallDirection(int heading)
    {
        var direction = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(0, heading, 0)));
        if (!IsFence) return direction;
        return Vector3.Dot(direction, Node.Forward) > 0 ? Node.Forward : -Node.Forward;
    }

    private IEnumerator<Wait> FallOver(Vector3 direction)
    {
        var basePosition = Node.Position;
        var uprightRotation = Node.Rotation;
        var fallenAngle = GetFallenAngle(direction);
        for (var elapsed = 0f; elapsed < FallSeconds; elapsed += Clock.Delta)
        {
            var progress = elapsed / FallSeconds;
            TiltTo(uprightRotation, direction, fallenAngle * progress * progress); // falls faster and faster
            yield return Wait.ForFrames(1);
        }
        TiltTo(uprightRotation, direction, fallenAngle);

        ExplosionManager.Instance?.ShowEffect(DustEffect, basePosition + direction * (Height * DustHeightFraction));
        var isSilent = IsFence && BreakableList.Instance?.DecideFenceSound() == false;
        if (!isSilent) PlayCrashSound(basePosition);

        if (LyingSeconds is not { } lyingSeconds) yield break; // a tree stays
        yield return Wait.ForSeconds(lyingSeconds);
        for (var elapsed = 0f; elapsed < SinkingSeconds; elapsed += Clock.Delta)
        {
            Node.Position = basePosition - Vector3.UnitY * (SinkDepth * elapsed / SinkingSeconds);
            yield return Wait.ForFrames(1);
        }
        Node.Destroy();
    }

    /// <summary>Calculates how far the object tilts until it lies on the ground, in degrees. The ground may slope up or down.</summary>
    private float GetFallenAngle(Vector3 direction)
    {
        var basePosition = Node.Position;
        var groundHeight = Terrain.Active?.HeightAt(basePosition + direction * Height) ?? basePosition.Y;
        var heightDifference = groundHeight - basePosition.Y;
        return FallenDegrees - float.RadiansToDegrees(MathF.Atan2(heightDifference, Height));
    }

    private void TiltTo(Quaternion uprightRotation, Vector3 direction, float degrees)
    {
        var axis = Vector3.Cross(Vector3.UnitY, direction);
        Node.Rotation = Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees)) * uprightRotation;
    }

    private void PlayCrashSound(Vector3 basePosition)
    {
        var volume = Dice.NextFloat(Volume * 0.7f, Volume);
        var pitch = Dice.NextFloat(Pitch.Min, Pitch.Max);
        GameAudioManager.Instance.PlayAudioClipAtPoint(CrashSound, basePosition, volume, pitch);
    }
}
