namespace Fenwaith.Game;

/// <summary>An arrow on the screen that points to the vehicle that has hit the player, and then fades out.</summary>
public sealed class HitIndicator
{
    private const string IndicatorStateName = "state";
    private const int State = 0, Fade = 1;
    private const float FadeSeconds = 0.55f;

    /// <summary>The animation of the arrow, or null while it's hidden.</summary>
    private Animator? _shownArrow;
    private double _showTime;

    /// <summary>Rotates the arrow towards the shooter, and restarts its fade-out. Up means straight ahead.</summary>
    public void PointTo(Vector3 shooterPosition, Node camera, Node arrow)
    {
        var angle = Rotations.DegreesBetween(camera.Forward with { Y = 0 }, (shooterPosition - camera.Position) with { Y = 0 });
        var isToTheRight = camera.ToLocal(shooterPosition).X > 0;
        arrow.LocalRotation = Rotations.FromAngles(new(0, 0, isToTheRight ? -angle : angle));
        _shownArrow = arrow.Get<Animator>();
        _showTime = Clock.Now;
        _shownArrow?.Set(IndicatorStateName, State);
        _shownArrow?.Set(IndicatorStateName, Fade);
    }

    /// <summary>Resets the arrow once it has faded out. Called in each frame.</summary>
    public void HideWhenFaded()
    {
        if (_shownArrow == null || Clock.Now < _showTime + FadeSeconds) return;
        _shownArrow.Set(IndicatorStateName, State);
        _shownArrow = null;
    }
}
