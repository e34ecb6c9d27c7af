namespace Fenwaith.Game;

/// <summary>The training's words on the screen.</summary>
public sealed class UITutorialManager : Component
{
    public required Label missionText { get; init; }

    /// <summary>How far the player has come.</summary>
    public required Label StepLabel { get; init; }

    public void setMissionTextText(string text) => missionText.Text = text;
    public void ShowStep(int step, int of) => StepLabel.Text = string.Create(CultureInfo.InvariantCulture, $"{step} / {of}");
}
