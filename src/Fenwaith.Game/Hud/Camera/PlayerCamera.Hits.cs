namespace Fenwaith.Game;

// Hits on the player's vehicle shake the camera, and indicators show the direction of the shooter.
public sealed partial class PlayerCamera : IBattleListener
{
    private const string IndicatorStateName = "state";
    private const int State = 0, Fade = 1;
    private const float SwingChance = 0.05f, animation_delay = 0.55f, SwingSeconds = 0.45f, SwingDegrees = 1.6f, SwingsPerSecond = 5;

    private readonly HitIndicatorFader _hitIndicator = new(), _ricochetIndicator = new();
    private double _swingStartTime = double.NegativeInfinity;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Camera;

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage.Vehicle is not { isMine: true, IsDestroyed: false }) return;
        if (Dice.NextFloat(0, 1) < SwingChance) PlaySwingCameraHitAnim();
        if (damage.Shooter is not { } shooter) return;
        if (damage.LostHP > 0) ShowHitIndicator(shooter.Node.Position);
        else ShowRicoIndicator(shooter.Node.Position);
    }

    public void PlaySwingCameraHitAnim() => _swingStartTime = Clock.Now;
    public void ShowHitIndicator(Vector3 shooterPosition) =>
        PointToShooter(_hitIndicator, GameGuiManager.Instance?.HitIndicator, shooterPosition);

    public void ShowRicoIndicator(Vector3 shooterPosition) =>
        PointToShooter(_ricochetIndicator, GameGuiManager.Instance?.RicoIndicator, shooterPosition);

    /// <summary>Rolls the camera back and forth after a hit, until it's level again. The player's aim doesn't change.</summary>
    private void ApplySwing()
    {
        var elapsed = (float)(Clock.Now - _swingStartTime);
        if (elapsed < SwingSeconds)
        {
            var degrees = SwingDegrees * (1 - elapsed / SwingSeconds) * MathF.Sin(elapsed * SwingsPerSecond * MathF.Tau);
            Node.LocalRotation *= Rotations.FromAngles(new(0, 0, degrees));
        }
        _hitIndicator.HideWhenFaded();
        _ricochetIndicator.HideWhenFaded();
    }

    /// <summary>Rotates a hit indicator on the screen towards the shooter, and restarts its fade-out. Up means straight ahead.</summary>
    private void PointToShooter(HitIndicatorFader fader, Node? indicator, Vector3 shooterPosition)
    {
        if (indicator.OrNull() == null) return;
        var angle = Rotations.DegreesBetween(Node.Forward with { Y = 0 }, (shooterPosition - Node.Position) with { Y = 0 });
        indicator!.LocalRotation = Rotations.FromAngles(new(0, 0, Node.ToLocal(shooterPosition).X > 0 ? -angle : angle));
        fader.Show(indicator.Get<Animator>());
    }

    /// <summary>Shows a hit indicator and resets it once it has faded out.</summary>
    private sealed class HitIndicatorFader
    {
        private Animator? _shownIndicator;
        private double _showTime;

        public void Show(Animator? animator)
        {
            _shownIndicator = animator;
            _showTime = Clock.Now;
            animator?.Set(IndicatorStateName, State);
            animator?.Set(IndicatorStateName, Fade);
        }

        public void HideWhenFaded()
        {
            if (_shownIndicator == null || Clock.Now < _showTime + animation_delay) return;
            _shownIndicator.Set(IndicatorStateName, State);
            _shownIndicator = null;
        }
    }
}
