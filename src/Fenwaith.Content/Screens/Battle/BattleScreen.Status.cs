namespace Fenwaith.Content;

// The panel that shows the state of the player's vehicle.
public static partial class BattleScreen
{
    private const float StatusWidth = 402;

    /// <summary>An empty panel with the size of the status panel, for the window in which players arrange their controls.</summary>
    public static Node BuildStatusPlaceholder() =>
        new Node("Status", size: new(StatusWidth, 118)) { Frames.CreatePanel(15) }.Pin(0, 0, Margin + JoystickOffset.X, Margin);

    private static OwnVehiclePanel CreateStatusPanel(Node dangerVignette, Node boosters)
    {
        var panel = new OwnVehiclePanel
        {
            Name = Frames.CreateLabel("", Theme.LeadFontSize, alignment: -1, weight: FontWeight.SemiBold),
            Tier = UiElements.CreateTier(),
            Speed = Frames.CreateNumberLabel("0", Theme.LeadFontSize, alignment: 1),
            HealthLabel = Frames.CreateLabel("", Theme.SmallFontSize, alignment: -1),
            HealthBar = CreateHitPointBar("Health", radius: 8.5f),
            FullHealthColor = Theme.SuccessColor,
            MediumHealthColor = Theme.PrimaryColor,
            LowHealthColor = Theme.DangerColor,
            BurningIcon = BuildState("Burning", UiText.OnFire, IconSet.Flame, Theme.DangerColor),
            LavaIcon = BuildState("InLava", UiText.InLava, IconSet.Warning, Theme.DangerColor),
            ShieldIcon = BuildState("Shielded", UiText.ShieldUp, IconSet.Shield, Theme.Friend),
            LowHealthVignette = dangerVignette,
        };
        panel.Name.Spacing = 0.8f;
        return panel.PlaceOn(Layout.Column().Gap(10).Pad(20, 14).Width(StatusWidth).With(Frames.CreatePanel(15)).Named("Status")
            .Pin(0, 0, Margin + JoystickOffset.X, Margin).WithChildren(
                Layout.Row().Gap(9).WithChildren(
                    panel.Tier.Node,
                    Layout.Text(panel.Name),
                    Layout.Space(),
                    Layout.Text(panel.Speed).Width(70),
                    Layout.Text(UiText.KilometresPerHour, Theme.TinyFontSize, Theme.MutedText)),
                panel.HealthBar.Node.Height(17),
                Layout.Row(Layout.Text(panel.HealthLabel), Layout.Space(), boosters).Height(28),
                Layout.Row(panel.BurningIcon, panel.LavaIcon, panel.ShieldIcon).Gap(8).Pin(0, 1, 0, -33).Named("States")));
    }

    /// <summary>A small label for a temporary state, for example for a burning vehicle. It is visible only while the state lasts.</summary>
    internal static Node BuildState(string name, Phrase text, VectorIcon icon, Color color)
    {
        var node = Layout.Row().Gap(7).Pad(11, 0).WithPillShape(25, color.Mix(Color.Black, 0.62f).Fade(0.85f)).Named(name).WithChildren(
            UiElements.BuildIcon(icon, 17, color.Mix(Color.White, 0.35f)),
            Layout.Text(text, Theme.TinyFontSize, weight: FontWeight.SemiBold));
        node.IsOn = false;
        return node;
    }

    private static Node BuildBoosters(Icon[] icons)
    {
        return Layout.Row([.. icons.Select(BuildSlot)]).Gap(5).Named("Boosters");

        static Node BuildSlot(Icon icon) => new Node("Slot")
        {
            new RoundedPanel { Radius = 7, Color = Theme.RaisedSurface },
            new Node("Icon", size: new(20, 20)) { icon },
        }.Size(28, 28);
    }
}
