/*
 * Turns damage to the player's own vehicle into camera feedback: a random few hits start a short
 * roll, and a known shooter gets a direction indicator. The event only stores the start time, from
 * which ApplySwing computes the roll. ApplySwing multiplies onto the node's rotation, so that must
 * be set anew before each call, or the rolls add up.
 */
namespace Fenwaith.Game;

// Hits on the player's vehicle shake the camera, and indicators show the direction of the shooter.
public sealed partial class PlayerCamera : IBattleListener
{
    private const float SwingChance = 0.05f, SwingSeconds = 0.45f, SwingDegrees = 1.6f, SwingsPerSecond = 5;

    private readonly HitIndicator _hitIndicator = new(), _ricochetIndicator = new();
    /// <summary>
    /// Minus infinity makes the elapsed time infinite, so nothing swings before the first hit.
    /// </summary>
    private double _swingStartTime = double.NegativeInfinity;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Camera;

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage.Vehicle is not { isMine: true, IsDestroyed: false }) return;
        if (Dice.NextFloat(0, 1) < SwingChance) PlaySwingCameraHitAnim();
        // Damage without a shooter can still swing the camera, but has no direction to show.
        if (damage.Shooter is not { } shooter) return;
        if (damage.LostHP > 0) ShowHitIndicator(shooter.Node.Position);
        else ShowRicoIndicator(shooter.Node.Position);
    }

    public void PlaySwingCameraHitAnim() => _swingStartTime = Clock.Now;

    public void ShowHitIndicator(Vector3 shooterPosition)
    {
        if (GameGuiManager.Instance?.HitIndicator.OrNull() is { } arrow) _hitIndicator.PointTo(shooterPosition, Node, arrow);
    }

    public void ShowRicoIndicator(Vector3 shooterPosition)
    {
        if (GameGuiManager.Instance?.RicoIndicator.OrNull() is { } arrow) _ricochetIndicator.PointTo(shooterPosition, Node, arrow);
    }

    /// <summary>Rolls the camera back and forth after a hit, until it's level again. The player's aim doesn't change.</summary>
    private void ApplySwing()
    {
        var elapsed = (float)(Clock.Now - _swingStartTime);
        if (elapsed < SwingSeconds)
        {
            // The amplitude falls linearly to zero, so the roll ends without a jump. After 0.05 s
            // it's 1.6 * (1 - 0.11) * sin(90°), about 1.4 degrees.
            var degrees = SwingDegrees * (1 - elapsed / SwingSeconds) * MathF.Sin(elapsed * SwingsPerSecond * MathF.Tau);
            Node.LocalRotation *= Rotations.FromAngles(new(0, 0, degrees));
        }
        _hitIndicator.HideWhenFaded();
        _ricochetIndicator.HideWhenFaded();
    }
}
