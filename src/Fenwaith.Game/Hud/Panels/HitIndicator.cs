namespace Fenwaith.Game;

/// <summary>An arrow on the screen that points to the vehicle that has hit the player, and then fades out.</summary>
public sealed class HitIndicator : Component
{
    private const string StateParameter = "state";
    private const int Hidden = 0, Fading = 1;
    private const float FadeSeconds = 0.55f;

    private double? _fadeEndTime;

    /// <summary>Fades the arrow out. It has to be on the same node.</summary>
    public required Animator Animator { get; init; }

    /// <summary>Rotates the arrow towards the shooter, and restarts its fade-out. Up means straight ahead.</summary>
    public void PointTo(Vector3 shooterPosition, Node camera)
    {
        var angle = Rotations.DegreesBetween(camera.Forward with { Y = 0 }, (shooterPosition - camera.Position) with { Y = 0 });
        var isToTheRight = camera.ToLocal(shooterPosition).X > 0;
        Node.LocalRotation = Rotations.FromAngles(new(0, 0, isToTheRight ? -angle : angle));
        Animator.Set(StateParameter, Hidden);
        Animator.Set(StateParameter, Fading);
        _fadeEndTime = Clock.Now + FadeSeconds;
    }

    public override void OnLateFrame()
    {
        if (_fadeEndTime == null || Clock.Now < _fadeEndTime) return;
        _fadeEndTime = null;
        Animator.Set(StateParameter, Hidden);
    }
}
