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
