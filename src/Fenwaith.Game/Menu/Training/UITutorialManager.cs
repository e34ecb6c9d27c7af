namespace Fenwaith.Game;

/// <summary>The training's words on the screen.</summary>
public sealed class UITutorialManager : Component
{
    /// <summary>At most: the scope shows less.</summary>
    private const float DegreesInView = 30;

    /// <summary>The share of that within which a sign goes out: for a place at the picture's edge it would come and go.</summary>
    private const float WellInView = 0.85f;

    private int _metres = -1;

    public required Label missionText { get; init; }

    /// <summary>How far the player has come.</summary>
    public required Label StepLabel { get; init; }

    /// <summary>How far the next place is, and a sign on each side for when it is out of view.</summary>
    public required Label WayLabel { get; init; }
    public required Sign ToLeft { get; init; }
    public required Sign ToRight { get; init; }

    public required Node exitTutorialButton { get; init; }

    public override void Created() => ToLeft.IsEnabled = ToRight.IsEnabled = false;

    public void ActivateExitButton() => exitTutorialButton.IsOn = true;
    public void DeActivateExitButton() => exitTutorialButton.IsOn = false;
    public static void OnClickExitTutorialButton() => AppManager.LoadMenuScene();

    public void setMissionTextText(string text) => missionText.Text = text;
    public void ShowStep(int step, int of) => StepLabel.Text = string.Create(CultureInfo.InvariantCulture, $"{step} / {of}");

    /// <param name="way">From the player to the place.</param>
    public void ShowWay(Vector3 way, Camera view)
    {
        var aside = float.RadiansToDegrees(MathF.Atan2(Vector3.Dot(way, view.Node.Right), Vector3.Dot(way, view.Node.Forward)));
        var inView = MathF.Min(DegreesInView, view.FieldOfViewAcross / 2);
        if (ToLeft.IsEnabled || ToRight.IsEnabled) inView *= WellInView;
        (ToLeft.IsEnabled, ToRight.IsEnabled) = (aside < -inView, aside > inView);
        var metres = (int)new Vector2(way.X, way.Z).Length();
        if (metres == _metres) return;
        _metres = metres;
        WayLabel.Text = Words.Metres.With(metres);
    }
}
