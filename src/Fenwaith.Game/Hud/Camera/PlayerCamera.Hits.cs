namespace Fenwaith.Game;

// Hits on the player's vehicle shake the camera, and indicators show the direction of the shooter.
public sealed partial class PlayerCamera : IBattleListener
{
    private const string IndicatorStateName = "state";
    private const int State = 0, Fade = 1;
    private const float SwingChance = 0.05f, animation_delay = 0.55f, SwingSeconds = 0.45f, SwingDegrees = 1.6f, SwingsPerSecond = 5;

    private readonly HitIndicatorFader _hit = new(), _ricochet = new();
    private double _swingStart = double.NegativeInfinity;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Camera;

    void IBattleListener.VehicleDamaged(in DamageInfo harm)
    {
        if (harm.Vehicle is not { isMine: true, IsDestroyed: false }) return;
        if (Dice.NextFloat(0, 1) < SwingChance) PlaySwingCameraHitAnim();
        if (harm.Shooter is not { } shooter) return;
        if (harm.LostHP > 0) ShowHitIndicator(shooter.Node.Position);
        else ShowRicoIndicator(shooter.Node.Position);
    }

    public void PlaySwingCameraHitAnim() => _swingStart = Clock.Now;
    public void ShowHitIndicator(Vector3 shooterPosition) =>
        PointToShooter(_hit, GameGuiManager.Instance?.HitIndicator, shooterPosition);

    public void ShowRicoIndicator(Vector3 shooterPosition) =>
        PointToShooter(_ricochet, GameGuiManager.Instance?.RicoIndicator, shooterPosition);

    /// <summary>Rolls the camera back and forth after a hit, until it's level again. The player's aim doesn't change.</summary>
    private void Swing()
    {
        var since = (float)(Clock.Now - _swingStart);
        if (since < SwingSeconds)
        {
            var degrees = SwingDegrees * (1 - since / SwingSeconds) * MathF.Sin(since * SwingsPerSecond * MathF.Tau);
            Node.LocalRotation *= Rotations.FromAngles(new(0, 0, degrees));
        }
        _hit.HideWhenFaded();
        _ricochet.HideWhenFaded();
    }

    /// <summary>Rotates a hit indicator on the screen towards the shooter, and restarts its fade-out. Up means straight ahead.</summary>
    private void PointToShooter(HitIndicatorFader shot, Node? indicator, Vector3 shooter)
    {
        if (indicator.OrNull() == null) return;
        var angle = Rotations.DegreesBetween(Node.Forward with { Y = 0 }, (shooter - Node.Position) with { Y = 0 });
        indicator!.LocalRotation = Rotations.FromAngles(new(0, 0, Node.ToLocal(shooter).X > 0 ? -angle : angle));
        shot.Show(indicator.Get<Animator>());
    }

    /// <summary>Shows a hit indicator and resets it once it has faded out.</summary>
    private sealed class HitIndicatorFader
    {
        private Animator? _shown;
        private double _shownSince;

        public void Show(Animator? motions)
        {
            _shown = motions;
            _shownSince = Clock.Now;
            motions?.Set(IndicatorStateName, State);
            motions?.Set(IndicatorStateName, Fade);
        }

        public void HideWhenFaded()
        {
            if (_shown == null || Clock.Now < _shownSince + animation_delay) return;
            _shown.Set(IndicatorStateName, State);
            _shown = null;
        }
    }
}
