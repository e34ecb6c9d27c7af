namespace Fenwaith.Content;

// The state of the own vehicle.
public static partial class BattleScreen
{
    private const float StatusWidth = 402;

    /// <summary>An empty panel of its size, for whoever arranges things around it.</summary>
    public static Node StatusPlace() => new Node("Status", size: new(StatusWidth, 118)) { Frames.Panel(15) }.Pin(0, 0, Margin + BesidePad.X, Margin);

    private static Node Status(Node danger, Node boosters)
    {
        var (name, speed, health) = (Frames.Text("", Theme.Lead, side: -1, weight: FontWeight.SemiBold), Frames.Number("0", Theme.Lead, side: 1), Frames.Text("", Theme.Small, side: -1));
        name.Spacing = 0.8f;
        var (tier, tierPlate) = (Frames.Text("", Theme.Small, Theme.OnTier, weight: FontWeight.SemiBold), new Plate { Radius = 6 });
        var (lost, left) = (new Plate { Radius = 8.5f, Color = Theme.Bad }, new Plate { Radius = 8.5f, Color = Theme.Good });
        var states = Kit.Row(
            State("Burning", Words.OnFire, Signs.Flame, Theme.Bad).As(out var burning), State("Shielded", Words.ShieldUp, Signs.Shield, Theme.Friend).As(out var shielded)).Gap(8);
        return Kit.Column(
            Kit.Row(new Node("Tier") { tierPlate, tier }.Size(38, 25), Kit.Text(name), Kit.Space(), Kit.Text(speed).Wide(70), Kit.Text(Words.KilometresAnHour, Theme.Tiny, Theme.Soft)).Gap(9),
            new Node("Health") { Frames.Well(8.5f), Frames.Stretched("Lost", lost), Frames.Stretched("Left", left) }.High(17),
            Kit.Row(Kit.Text(health), Kit.Space(), boosters).High(28)).Gap(10).Pad(20, 14).Wide(StatusWidth).With(Frames.Panel(15), new OwnVehiclePanel
            {
                Name = name, Tier = tier, TierPlate = tierPlate, TierLook = static level => (Theme.Roman(level), Theme.League(level)), Speed = speed,
                Health = health, HealthBar = left, LostBar = lost, FullColor = Theme.Good, MediumColor = Theme.Action, LowColor = Theme.Bad,
                BurningSign = burning, ShieldSign = shielded, DangerSign = danger,
            }).And(states.Pin(0, 1, 0, -33).Named("States")).Pin(0, 0, Margin + BesidePad.X, Margin).Named("Status");
    }

    /// <summary>A word above the panel, for as long as it holds.</summary>
    internal static Node State(string name, Phrase words, Sketch sign, Color color)
    {
        var state = Kit.Row(Parts.Sign(sign, 17, color.Mix(Color.White, 0.35f)), Kit.Text(words, Theme.Tiny, weight: FontWeight.SemiBold))
            .Gap(7).Pad(11, 0).High(25).With(new Plate { Radius = 12.5f, Color = color.Mix(Color.Black, 0.62f).Fade(0.85f) }).Named(name);
        state.IsOn = false;
        return state;
    }

    private static Node Boosters(Sign[] icons) => Kit.Row([.. icons.Select(static icon =>
        new Node("Slot") { new Plate { Radius = 7, Color = Theme.Raised }, new Node("Icon", size: new(20, 20)) { icon } }.Size(28, 28))]).Gap(5).Named("Boosters");
}
