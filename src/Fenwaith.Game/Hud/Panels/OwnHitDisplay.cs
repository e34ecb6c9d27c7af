namespace Fenwaith.Game;

/// <summary>Shows that the player's vehicle was hit, and from which direction.</summary>
public sealed class OwnHitDisplay : Component, IBattleListener
{
    private GameManager? _battle;

    public required BriefFlash Flash { get; init; }

    /// <summary>Points to the vehicle whose shot did damage.</summary>
    public required HitIndicator DamageIndicator { get; init; }

    /// <summary>Points to the vehicle whose shot did no damage.</summary>
    public required HitIndicator RicochetIndicator { get; init; }

    public override void OnStarted() => _battle = GameManager.Instance;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Screen;

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (_battle is not { } battle || damage.Vehicle is not { IsMine: true, IsDestroyed: false }) return;
        if (battle.Vehicles.Own is { IsLocalBot: false }) Flash.Play();
        if (damage.Shooter is not { } shooter || battle.View.Camera is not { } camera) return;
        (damage.LostHP > 0 ? DamageIndicator : RicochetIndicator).PointTo(shooter.Node.Position, camera.Node);
    }
}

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
