namespace Fenwaith.Game;

// Hits on the player's vehicle shake the view, and indicators point to where they came from.
public sealed partial class PlayerCamera : IBattleListener
{
    private const string IndicatorStateName = "state";
    private const int State = 0, Fade = 1;
    private const float SwingChance = 0.05f, animation_delay = 0.55f, SwingSeconds = 0.45f, SwingDegrees = 1.6f, SwingsPerSecond = 5;

    private readonly ShotFrom _hit = new(), _ricochet = new();
    private double _swingStart = double.NegativeInfinity;

    BattleTurn IBattleListener.Turn => BattleTurn.Camera;

    void IBattleListener.VehicleHarmed(in Harm harm)
    {
        if (harm.Vehicle is not { isMine: true, IsDestroyed: false }) return;
        if (Dice.Real(0, 1) < SwingChance) PlaySwingCameraHitAnim();
        if (harm.Shooter is not { } shooter) return;
        if (harm.Lost > 0) ShowHitIndicator(shooter.Node.Position);
        else ShowRicoIndicator(shooter.Node.Position);
    }

    public void PlaySwingCameraHitAnim() => _swingStart = Clock.Now;
    public void ShowHitIndicator(Vector3 shooterPosition) => Point(_hit, GameGuiManager.Instance?.HitIndicator, shooterPosition);
    public void ShowRicoIndicator(Vector3 shooterPosition) => Point(_ricochet, GameGuiManager.Instance?.RicoIndicator, shooterPosition);

    /// <summary>Rolls the view back and forth until it's level again. The aim doesn't move.</summary>
    private void Swing()
    {
        var since = (float)(Clock.Now - _swingStart);
        if (since < SwingSeconds)
        {
            var degrees = SwingDegrees * (1 - since / SwingSeconds) * MathF.Sin(since * SwingsPerSecond * MathF.Tau);
            Node.LocalRotation *= Turns.FromAngles(new(0, 0, degrees));
        }
        _hit.HideWhenFaded();
        _ricochet.HideWhenFaded();
    }

    /// <summary>Points an indicator to where a shot came from, with up for straight ahead, and restarts its fading.</summary>
    private void Point(ShotFrom shot, Node? indicator, Vector3 shooter)
    {
        if (indicator.OrNone() == null) return;
        var angle = Turns.Degrees(Node.Forward with { Y = 0 }, (shooter - Node.Position) with { Y = 0 });
        indicator!.LocalRotation = Turns.FromAngles(new(0, 0, Node.ToLocal(shooter).X > 0 ? -angle : angle));
        shot.Show(indicator.Get<Motions>());
    }

    /// <summary>Fades one indicator.</summary>
    private sealed class ShotFrom
    {
        private Motions? _shown;
        private double _since;

        public void Show(Motions? motions)
        {
            _shown = motions;
            _since = Clock.Now;
            motions?.Set(IndicatorStateName, State);
            motions?.Set(IndicatorStateName, Fade);
        }

        public void HideWhenFaded()
        {
            if (_shown == null || Clock.Now < _since + animation_delay) return;
            _shown.Set(IndicatorStateName, State);
            _shown = null;
        }
    }
}
