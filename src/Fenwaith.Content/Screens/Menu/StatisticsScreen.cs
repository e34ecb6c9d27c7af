namespace Fenwaith.Content;

/// <summary>The player's own record: place and figures on the left of the panel, medals on the right.</summary>
public static class StatisticsScreen
{
    private const float Width = 980, Figures = 330, ThreeLines = 58;

    public static Node Build()
    {
        var (nick, level, progress) = (Frames.Text("", Theme.Title, side: -1, weight: FontWeight.SemiBold), Frames.Text("", Theme.Small, Theme.Soft, side: -1), new Plate());
        var (battles, victories, destroyed, damage) = (Figure(Words.Battles), Figure(Words.Victories), Figure(Words.VehiclesDestroyed), Figure(Words.Damage));
        var own = Kit.Column(
            Kit.Row(Insignias.Badge(84, out var rank, progress), Kit.Column(Kit.Text(nick), Kit.Text(level), Parts.Bar(progress, Theme.Action)).Gap(7).Grow()).Gap(18),
            Place(out var leaderboard), Kit.Text(Words.PlaceAmongAll, Theme.Small, Theme.Soft), Frames.Rule(),
            battles.Row, victories.Row, destroyed.Row, damage.Row, Kit.Space()).Gap(15).Wide(Figures);
        List<MedalItem> medals = [];
        var tiles = Kit.Column(Kit.Text(Words.Medals, Theme.Lead, weight: FontWeight.SemiBold)).Gap(10).Grow();
        foreach (var three in _medals.Chunk(3)) tiles.Add(Tall([.. three.Select(medal => Tile(medal.Type, medal.Sign, medal.Name, medal.Why, medal.Step, medals))]).Gap(10).Grow());

        var head = Dialogs.Head(Words.Statistics, static () => StatisticsController.Instance?.GoBack()).SlidesFrom(Slides.Up, out var above);
        var panel = Tall(own, tiles).Gap(30).Pad(24).With(Frames.Panel())
            .PinSide(isRight: true, Width, Theme.ScreenMargin, above: Theme.ScreenMargin, below: Theme.ScreenMargin).Named("Record").SlidesFrom(new(Width + 60, 0), out var beside);
        return Pages.Sliding("StatisticsPanel", out var slide, [above, beside], thing: null, head, panel).With(new StatisticsController
        {
            Slide = slide, Rank = rank, NickName = nick, RankValue = level, BattleValue = battles.Value, WinValue = victories.Value, KillValue = destroyed.Value, TankValue = damage.Value,
            MedalItems = medals, leaderboard_panel = leaderboard,
        });
    }

    /// <summary>A large number, and beside it how the place has changed.</summary>
    internal static Node Place(out LeaderBoardController place, bool isOfClan = false)
    {
        var (number, gain) = (Frames.Text("", Theme.Huge, side: -1, weight: FontWeight.Bold), Frames.Text("", Theme.Lead, Theme.Good, weight: FontWeight.SemiBold));
        var (up, down) = (Parts.Sign(Signs.Better, 24, Theme.Good), Parts.Sign(Signs.Worse, 24, Theme.Bad));
        place = new() { IsOfClan = isOfClan, MyOrder = number, PlusText = gain, ArrowUp = up, ArrowDown = down };
        return Kit.Row(Kit.Text(number), up, down, Kit.Text(gain)).Gap(9).Named("Place");
    }

    private static readonly (MedalType Type, Sketch Sign, Phrase Name, Phrase Why, int Step)[] _medals =
    [
        (MedalType.Executioner, Signs.Skull,  Words.Executioner, Words.ForExecutioner, 1),
        (MedalType.AceGunner,   Signs.Scope,  Words.AceGunner,   Words.ForAceGunner,   1),
        (MedalType.TankKiller,  Signs.Crown,  Words.DroneKiller, Words.ForDroneKiller, 1),
        (MedalType.Defender,    Signs.Shield, Words.Defender,    Words.ForDefender,    1),
        (MedalType.Battles,     Signs.Flag,   Words.Battles,     Words.EveryBattles,   100),
        (MedalType.Wins,        Signs.Trophy, Words.Victories,   Words.EveryVictories, 50),
        (MedalType.Kills,       Signs.Flame,  Words.Destroyer,   Words.EveryDestroyed, 250),
        (MedalType.TankCount,   Signs.Garage, Words.Collector,   Words.EveryBought,    5),
        (MedalType.Damage,      Signs.Shell,  Words.Damage,      Words.EveryDamage,    5000000),
    ];

    /// <summary>A row whose parts are all as high as it is.</summary>
    private static Node Tall(params ReadOnlySpan<Node> parts) => new Node("Row") { new Stack { IsRow = true } }.And(parts);

    private static (Node Row, Label Value) Figure(Phrase name)
    {
        var value = Frames.Text("", side: 1, weight: FontWeight.SemiBold);
        return (Kit.Row(Kit.Text(name, Theme.Body, Theme.Soft), Kit.Space(), Kit.Text(value)).Named(name.Name), value);
    }

    /// <summary>One that was never won is grey.</summary>
    private static Node Tile(MedalType type, Sketch sketch, Phrase name, Phrase why, int step, List<MedalItem> medals)
    {
        var (sign, ring, count, title) = (new Sign { Sketch = sketch }, new Plate { Radius = 33 }, Frames.Text("", Theme.Title, weight: FontWeight.SemiBold), Frames.Text(name, Theme.Small, weight: FontWeight.SemiBold));
        medals.Add(new() { TypeOfMedal = type, MaxStepCount = step, MedalCount = count, Light = Light });
        return Kit.Column(
            new Node("Medal") { ring, new Node("Sign") { sign }.Fill(17) }.Size(66, 66), Kit.Text(count), Kit.Text(title),
            Kit.Column(Kit.Lines(why.With(NumberFormatter.Grouped(step)), Theme.Tiny, Theme.Soft, side: 0), Kit.Space()).Wide(160).High(ThreeLines)).Gap(5).Across(0).Along(0).With(new Plate { Radius = 10, Color = Color.White.Fade(0.05f) }).Wide(1).Grow().Named(name.Name);

        void Light(bool isOn)
        {
            (sign.Color, ring.Color) = isOn ? (Theme.Gold, Theme.Gold.Fade(0.18f)) : (Theme.Faint, Theme.Faint.Fade(0.15f));
            (count.Color, title.Color) = isOn ? (Theme.Text, Theme.Text) : (Theme.Faint, Theme.Soft);
        }
    }
}
