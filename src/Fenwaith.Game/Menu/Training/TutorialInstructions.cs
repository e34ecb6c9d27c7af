namespace Fenwaith.Game;

public class TutorialInstructions : Component
{
    private const float MaxVisibleDegrees = 30; // a target at a larger angle from the view direction counts as out of view
    // The arrow disappears at a smaller angle than it appears, so that it doesn't flicker.
    private const float ArrowHideAngleRatio = 0.85f;

    private int _shownDistance = -1;

    public required Label TextLabel { get; init; }

    /// <summary>Shows the number of the current step and the total, such as "2 / 7".</summary>
    public required Label StepLabel { get; init; }
    public required Label DistanceLabel { get; init; }
    public required Icon ToLeft { get; init; }
    public required Icon ToRight { get; init; }
    public required Node ExitButton { get; init; }

    public override void OnCreated() => ToLeft.IsEnabled = ToRight.IsEnabled = false;

    public void ActivateExitButton() => ExitButton.IsOn = true;
    public void DeActivateExitButton() => ExitButton.IsOn = false;
    public static void OnClickExitTutorialButton() => GameScenes.LoadMenu();

    public void ShowText(string text) => TextLabel.Text = text;
    public void ShowStep(int step, int stepCount) =>
        StepLabel.Text = string.Create(CultureInfo.InvariantCulture, $"{step} / {stepCount}");

    /// <param name="toTarget">Vector from the player to the target.</param>
    public void ShowDirection(Vector3 toTarget, Camera camera)
    {
        var (right, forward) = (Vector3.Dot(toTarget, camera.Node.Right), Vector3.Dot(toTarget, camera.Node.Forward));
        var angle = float.RadiansToDegrees(MathF.Atan2(right, forward));
        var maxAngle = MathF.Min(MaxVisibleDegrees, camera.HorizontalFieldOfView / 2);
        if (ToLeft.IsEnabled || ToRight.IsEnabled) maxAngle *= ArrowHideAngleRatio;
        ToLeft.IsEnabled = angle < -maxAngle;
        ToRight.IsEnabled = angle > maxAngle;
        var distance = (int)new Vector2(toTarget.X, toTarget.Z).Length();
        if (distance == _shownDistance) return;
        _shownDistance = distance;
        DistanceLabel.Text = UiText.Metres.Format(distance);
    }
}
