namespace Fenwaith.Game;

/// <summary>The texts on the screen during the training.</summary>
public sealed class UITutorialManager : Component
{
    /// <summary>Largest angle from the centre of the view at which the place counts as visible. With the scope it is smaller.</summary>
    private const float MaxVisibleDegrees = 30;

    /// <summary>
    /// Fraction of <see cref="MaxVisibleDegrees"/> within which an arrow disappears again. Without this, the arrow would flicker for a
    /// place at the edge of the view.
    /// </summary>
    private const float ArrowHideShare = 0.85f;

    private int _shownMetres = -1;

    public required Label missionText { get; init; }

    /// <summary>Number of the current step and of all steps.</summary>
    public required Label StepLabel { get; init; }

    /// <summary>Distance to the next place. The arrows show on which side it is while it is out of view.</summary>
    public required Label DistanceLabel { get; init; }
    public required Icon ToLeft { get; init; }
    public required Icon ToRight { get; init; }

    public required Node exitTutorialButton { get; init; }

    public override void Created() => ToLeft.IsEnabled = ToRight.IsEnabled = false;

    public void ActivateExitButton() => exitTutorialButton.IsOn = true;
    public void DeActivateExitButton() => exitTutorialButton.IsOn = false;
    public static void OnClickExitTutorialButton() => AppManager.LoadMenuScene();

    public void setMissionTextText(string text) => missionText.Text = text;
    public void ShowStep(int step, int of) => StepLabel.Text = string.Create(CultureInfo.InvariantCulture, $"{step} / {of}");

    /// <param name="way">Vector from the player to the place.</param>
    public void ShowDirection(Vector3 way, Camera view)
    {
        var aside = float.RadiansToDegrees(MathF.Atan2(Vector3.Dot(way, view.Node.Right), Vector3.Dot(way, view.Node.Forward)));
        var inView = MathF.Min(MaxVisibleDegrees, view.HorizontalFieldOfView / 2);
        if (ToLeft.IsEnabled || ToRight.IsEnabled) inView *= ArrowHideShare;
        (ToLeft.IsEnabled, ToRight.IsEnabled) = (aside < -inView, aside > inView);
        var metres = (int)new Vector2(way.X, way.Z).Length();
        if (metres == _shownMetres) return;
        _shownMetres = metres;
        DistanceLabel.Text = Words.Metres.With(metres);
    }
}
