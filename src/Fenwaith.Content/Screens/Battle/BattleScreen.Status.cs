namespace Fenwaith.Content;

// The panel that shows the state of the player's vehicle.
public static partial class BattleScreen
{
    private const float StatusWidth = 402;

    /// <summary>An empty panel with the size of the status panel, for the window in which players arrange their controls.</summary>
    public static Node BuildStatusPlaceholder() =>
        new Node("Status", size: new(StatusWidth, 118)) { Frames.CreatePanel(15) }.Pin(0, 0, Margin + JoystickOffset.X, Margin);

    private static Node BuildStatusPanel(Node dangerVignette, Node boosters)
    {
        var panel = Layout.Column().Gap(10).Pad(20, 14).Width(StatusWidth).With(Frames.CreatePanel(15)).Named("Status").WithChildren(
            Layout.Row().Gap(9).WithChildren(
                UiElements.BuildTier(out var tierView),
                Layout.Text(out var nameLabel, Theme.LeadFontSize, alignment: -1, weight: FontWeight.SemiBold),
                Layout.Space(),
                Layout.BuildNumber(out var speedLabel, Theme.LeadFontSize, alignment: 1).Width(70),
                Layout.Text(UiText.KilometresPerHour, Theme.TinyFontSize, Theme.MutedText)),
            BuildHitPointBar("Health", radius: 8.5f, out var healthBar).Height(17),
            Layout.Row(Layout.Text(out var healthLabel, Theme.SmallFontSize, alignment: -1), Layout.Space(), boosters).Height(28),
            Layout.Row().Gap(8).Pin(0, 1, 0, -33).Named("States").WithChildren(
                BuildState("Burning", UiText.OnFire, IconSet.Flame, Theme.DangerColor).AssignTo(out var burningState),
                BuildState("InLava", UiText.InLava, IconSet.Warning, Theme.DangerColor).AssignTo(out var lavaState),
                BuildState("Shielded", UiText.ShieldUp, IconSet.Shield, Theme.Friend).AssignTo(out var shieldState)));
        nameLabel.Spacing = 0.8f;
        speedLabel.Text = "0";
        panel.Add(new OwnVehiclePanel
        {
            Name = nameLabel,
            Tier = tierView,
            Speed = speedLabel,
            HealthLabel = healthLabel,
            HealthBar = healthBar,
            FullHealthColor = Theme.SuccessColor,
            MediumHealthColor = Theme.PrimaryColor,
            LowHealthColor = Theme.DangerColor,
            BurningIcon = burningState,
            LavaIcon = lavaState,
            ShieldIcon = shieldState,
            LowHealthVignette = dangerVignette,
        });
        return panel.Pin(0, 0, Margin + JoystickOffset.X, Margin);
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
