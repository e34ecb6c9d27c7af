namespace Fenwaith.Content;

/// <summary>The progress bars that are shown while a base is being captured.</summary>
internal static class BaseProgress
{
    public static BaseCaptureBars CreateBars() => new()
    {
        Large = CreateBar("MainBase", width: 230, UiText.StayToTakeBase),
        Small = CreateBar("OtherBase", width: 120),
    };

    /// <param name="advice">Advice for a player who is capturing a base. If it is null, the text says whose base is under attack.</param>
    private static BaseCaptureBar CreateBar(string name, float width, Phrase? advice = null)
    {
        var (ownBar, enemyBar) = (new RoundedPanel(), new RoundedPanel());
        var statusLabel = Labels.CreateLabel(advice ?? Phrase.FromText(""), Theme.LeadFontSize, weight: FontWeight.SemiBold);
        var percentLabel = Labels.CreateNumberLabel("", Theme.LeadFontSize);
        var warningIcon = new Icon { Shape = IconSet.Tower, Color = Theme.TextColor };
        var panel = Layout.Column().CrossAlign(Alignment.Centre).Pad(20, 6).With(Frames.CreatePanel(22)).Pin(PinPoint.Top).WithChildren(
            Layout.Text(statusLabel),
            Layout.Row().Gap(12).Height(26).WithChildren(
                ProgressBars.BuildProgressBar(ownBar, Theme.Friend, height: 14).Width(width),
                new Node("Warning") { warningIcon }.Size(26, 26),
                Layout.Text(percentLabel).Width(66),
                ProgressBars.BuildProgressBar(enemyBar, Theme.Enemy, height: 14).Width(width)));
        panel.IsOn = false;
        return new BaseCaptureBar
        {
            Panel = panel,
            OwnProgress = new(ownBar),
            EnemyProgress = new(enemyBar),
            PercentLabel = percentLabel,
            WarningImage = warningIcon,
            StatusLabel = advice == null ? statusLabel : null,
        }.PlaceOn(new Node(name, size: new(0, 0)) { panel }.Pin(PinPoint.Top, insetY: ObjectiveMarkers.StatesBottom));
    }
}
