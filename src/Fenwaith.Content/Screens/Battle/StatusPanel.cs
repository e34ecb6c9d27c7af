namespace Fenwaith.Content;

/// <summary>The panel that shows the state of the player's vehicle.</summary>
public static class StatusPanel
{
    private const float Width = 402;

    /// <summary>An empty panel of the same size, for the window in which players arrange their controls.</summary>
    public static Node BuildPlaceholder() =>
        new Node("Status", size: new(Width, 118)) { Frames.CreatePanel(radius: 15) }.PinToLowerLeft();

    internal static OwnVehiclePanel Create(Node dangerVignette, Node boosters)
    {
        var panel = new OwnVehiclePanel
        {
            NameLabel = Labels.CreateLabel("", Theme.LeadFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold),
            Tier = VehicleViews.CreateTier(),
            SpeedLabel = Labels.CreateNumberLabel("0", Theme.LeadFontSize, alignment: Alignment.End),
            HealthLabel = Labels.CreateLabel("", Theme.SmallFontSize, alignment: Alignment.Start),
            HealthBar = VehicleLabels.CreateHitPointBar("Health", radius: 8.5f),
            HealthColors = new(Theme.SuccessColor, Theme.PrimaryColor, Theme.DangerColor),
            BurningIcon = BuildState("Burning", UiText.OnFire, IconSet.Flame, Theme.DangerColor),
            LavaIcon = BuildState("InLava", UiText.InLava, IconSet.Warning, Theme.DangerColor),
            ShieldIcon = BuildState("Shielded", UiText.ShieldUp, IconSet.Shield, Theme.Friend),
            LowHealthVignette = dangerVignette,
        };
        panel.NameLabel.Spacing = 0.8f;
        return panel.PlaceOn(Layout.Column().Gap(10).Pad(20, 14).Width(Width).With(Frames.CreatePanel(radius: 15)).Named("Status")
            .PinToLowerLeft().WithChildren(
                Layout.Row().Gap(9).WithChildren(
                    panel.Tier.Node,
                    Layout.Text(panel.NameLabel),
                    Layout.Space(),
                    Layout.Text(panel.SpeedLabel).Width(70),
                    Layout.Text(UiText.KilometresPerHour, Theme.TinyFontSize, Theme.MutedText)),
                panel.HealthBar.Node.Height(17),
                Layout.Row(Layout.Text(panel.HealthLabel), Layout.Space(), boosters).Height(28),
                Layout.Row(panel.BurningIcon, panel.LavaIcon, panel.ShieldIcon).Gap(8).Pin(PinPoint.TopLeft, insetY: -33).Named("States")));
    }

    private static Node PinToLowerLeft(this Node node) =>
        node.Pin(PinPoint.BottomLeft, BattleScreen.Margin + BattleScreen.JoystickOffset.X, BattleScreen.Margin);

    /// <summary>A small label that is visible while a state lasts, for example while the vehicle burns.</summary>
    internal static Node BuildState(string name, Phrase text, VectorIcon icon, Color color)
    {
        var node = Layout.Row().Gap(7).Pad(11, 0).WithPillShape(25, color.Mix(Color.Black, 0.62f).Fade(0.85f)).Named(name).WithChildren(
            Icons.BuildIcon(icon, 17, color.Mix(Color.White, 0.35f)),
            Layout.Text(text, Theme.TinyFontSize, weight: FontWeight.SemiBold));
        node.IsOn = false;
        return node;
    }
}
