namespace Fenwaith.Content;

// The panel that shows the state of the player's vehicle.
public static partial class BattleScreen
{
    private const float StatusWidth = 402;

    /// <summary>An empty panel with the size of the status panel, for the window in which players arrange their controls.</summary>
    public static Node StatusPlaceholder() =>
        new Node("Status", size: new(StatusWidth, 118)) { Frames.Panel(15) }.Pin(0, 0, Margin + JoystickOffset.X, Margin);

    private static Node BuildStatusPanel(Node danger, Node boosters)
    {
        var panel = Kit.Column().Gap(10).Pad(20, 14).Width(StatusWidth).With(Frames.Panel(15)).Named("Status").And(
            Kit.Row().Gap(9).And(
                Parts.Tier(out var tier),
                Kit.Text(out var name, Theme.Lead, side: -1, weight: FontWeight.SemiBold),
                Kit.Space(),
                Kit.Number(out var speed, Theme.Lead, side: 1).Width(70),
                Kit.Text(Words.KilometresPerHour, Theme.Tiny, Theme.Soft)),
            BuildHitPointBar("Health", radius: 8.5f, out var bar).Height(17),
            Kit.Row(Kit.Text(out var health, Theme.Small, side: -1), Kit.Space(), boosters).Height(28),
            Kit.Row().Gap(8).Pin(0, 1, 0, -33).Named("States").And(
                BuildState("Burning", Words.OnFire, IconSet.Flame, Theme.Bad).As(out var burning),
                BuildState("InLava", Words.InLava, IconSet.Warning, Theme.Bad).As(out var lava),
                BuildState("Shielded", Words.ShieldUp, IconSet.Shield, Theme.Friend).As(out var shielded)));
        name.Spacing = 0.8f;
        speed.Text = "0";
        panel.Add(new OwnVehiclePanel
        {
            Name = name,
            Tier = tier,
            Speed = speed,
            Health = health,
            HealthBar = bar,
            FullColor = Theme.Good,
            MediumColor = Theme.Action,
            LowColor = Theme.Bad,
            BurningIcon = burning,
            LavaIcon = lava,
            ShieldIcon = shielded,
            LowHealthVignette = danger,
        });
        return panel.Pin(0, 0, Margin + JoystickOffset.X, Margin);
    }

    /// <summary>A small label for a temporary state, for example for a burning vehicle. It is visible only while the state lasts.</summary>
    internal static Node BuildState(string name, Phrase words, VectorIcon sign, Color color)
    {
        var state = Kit.Row().Gap(7).Pad(11, 0).Pill(25, color.Mix(Color.Black, 0.62f).Fade(0.85f)).Named(name).And(
            Parts.Icon(sign, 17, color.Mix(Color.White, 0.35f)),
            Kit.Text(words, Theme.Tiny, weight: FontWeight.SemiBold));
        state.IsOn = false;
        return state;
    }

    private static Node Boosters(Icon[] icons)
    {
        return Kit.Row([.. icons.Select(Slot)]).Gap(5).Named("Boosters");

        static Node Slot(Icon icon) => new Node("Slot")
        {
            new RoundBox { Radius = 7, Color = Theme.Raised },
            new Node("Icon", size: new(20, 20)) { icon },
        }.Size(28, 28);
    }
}
