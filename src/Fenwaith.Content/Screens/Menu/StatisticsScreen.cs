namespace Fenwaith.Content;

/// <summary>
/// The page with the player's statistics. The panel shows rank, leaderboard position and figures on the left, and medals on the right.
/// </summary>
public static class StatisticsScreen
{
    private const float PanelWidth = 980, FiguresWidth = 330, ThreeLinesHeight = 58;

    public static Node Build()
    {
        var progress = new RoundBox();
        var player = Kit.Row().Gap(18).And(
            Insignias.Badge(84, out var rank, progress),
            Kit.Column().Gap(7).Grow().And(
                Kit.Text(out var nick, Theme.Title, side: -1, weight: FontWeight.SemiBold),
                Kit.Text(out var level, Theme.Small, Theme.Soft, side: -1),
                Parts.Bar(progress, Theme.Action)));
        var own = Kit.Column().Gap(15).Width(FiguresWidth).And(
            player,
            LeaderBoardPlace(out var leaderboard),
            Kit.Text(Words.PlaceAmongAll, Theme.Small, Theme.Soft),
            Frames.Rule(),
            Figure(Words.Battles, out var battles),
            Figure(Words.Victories, out var victories),
            Figure(Words.VehiclesDestroyed, out var destroyed),
            Figure(Words.Damage, out var damage),
            Kit.Space());

        var head = Dialogs.Header(Words.Statistics, static () => StatisticsController.Instance?.GoBack());
        head.SlidesFrom(Slides.Up, out var above);
        var panel = Kit.Columns(own, MedalTiles(out var medals)).Gap(30).Pad(24).With(Frames.Panel()).Named("Record");
        panel.PinSide(isRight: true, PanelWidth).SlidesFrom(new(PanelWidth + 60, 0), out var beside);
        var page = Pages.Sliding("StatisticsPanel", out var slide, [above, beside], thing: null,
            head, panel);
        return page.With(new StatisticsController
        {
            Slide = slide,
            Rank = rank,
            NickName = nick,
            RankValue = level,
            BattleValue = battles,
            WinValue = victories,
            KillValue = destroyed,
            TankValue = damage,
            MedalItems = medals,
            leaderboard_panel = leaderboard,
        });
    }

    /// <summary>A position on the leaderboard, and by how much it has changed.</summary>
    internal static Node LeaderBoardPlace(out LeaderBoardController place, bool isOfClan = false)
    {
        var row = Kit.Row().Gap(9).Named("Place").And(
            Kit.Text(out var number, Theme.Huge, side: -1, weight: FontWeight.Bold),
            Parts.Icon(IconSet.Better, 24, Theme.Good).As(out var up),
            Parts.Icon(IconSet.Worse, 24, Theme.Bad).As(out var down),
            Kit.Text(out var gain, Theme.Lead, Theme.Good, weight: FontWeight.SemiBold));
        place = new()
        {
            IsClanRanking = isOfClan,
            MyOrder = number,
            PlusText = gain,
            ArrowUp = up,
            ArrowDown = down,
        };
        return row;
    }

    private static Node Figure(Phrase name, out Label value) => Kit.Row().Named(name.Name).And(
        Kit.Text(name, Theme.Body, Theme.Soft),
        Kit.Space(),
        Kit.Text(out value, side: 1, weight: FontWeight.SemiBold));

    // ---- medals ----

    internal static readonly ImmutableArray<(MedalType Type, VectorIcon Sign, Phrase Name, Phrase Why, int Step)> Medals =
    [
        (MedalType.Executioner, IconSet.Skull,  Words.Executioner, Words.ForExecutioner, 1),
        (MedalType.AceGunner,   IconSet.Scope,  Words.AceGunner,   Words.ForAceGunner,   1),
        (MedalType.TankKiller,  IconSet.Crown,  Words.DroneKiller, Words.ForDroneKiller, 1),
        (MedalType.Defender,    IconSet.Shield, Words.Defender,    Words.ForDefender,    1),
        (MedalType.Battles,     IconSet.Flag,   Words.Battles,     Words.EveryBattles,   100),
        (MedalType.Wins,        IconSet.Trophy, Words.Victories,   Words.EveryVictories, 50),
        (MedalType.Kills,       IconSet.Flame,  Words.Destroyer,   Words.EveryDestroyed, 250),
        (MedalType.TankCount,   IconSet.Garage, Words.Collector,   Words.EveryOwned,     5),
        (MedalType.Damage,      IconSet.Shell,  Words.Damage,      Words.EveryDamage,    5000000),
    ];

    [FindsFaults]
    internal static IEnumerable<string> FindUnnamedMedals() => Enum.GetValues<MedalType>()
        .Except(Medals.Select(static medal => medal.Type))
        .Select(static type => $"The medal {type} has no name and no sign: add a row for it to {nameof(StatisticsScreen)}.");

    /// <summary>Tiles for all medals, three in each row.</summary>
    private static Node MedalTiles(out List<MedalItem> medals)
    {
        List<MedalItem> items = [];
        var column = Kit.Column(Kit.Text(Words.Medals, Theme.Lead, weight: FontWeight.SemiBold)).Gap(10).Grow();
        foreach (var three in Medals.Chunk(3))
        {
            var tiles = three.Select(medal => Tile(medal.Type, medal.Sign, medal.Name, medal.Why,
                medal.Step, items));
            column.Add(Kit.Columns([.. tiles]).Gap(10).Grow());
        }
        medals = items;
        return column;
    }

    /// <summary>The tile of a medal. It is grey until the player wins the medal.</summary>
    private static Node Tile(
        MedalType type, VectorIcon sketch, Phrase name, Phrase why, int step, List<MedalItem> medals)
    {
        var sign = new Icon { Shape = sketch };
        var ring = new RoundBox { Radius = 33 };
        var title = Frames.Text(name, Theme.Small, weight: FontWeight.SemiBold);
        var ground = new RoundBox { Radius = 10, Color = Color.White.Fade(0.05f) };
        var reason = Kit.Lines(why.With(NumberFormatter.FormatGrouped(step)), Theme.Tiny,
            Theme.Soft, side: 0);
        var tile = Kit.Column().Gap(5).CrossAlign(0).Align(0).With(ground).Width(1).Grow().Named(name.Name).And(
            new Node("Medal") { ring, new Node("Sign") { sign }.Fill(17) }.Size(66, 66),
            Kit.Text(out var count, Theme.Title, weight: FontWeight.SemiBold),
            Kit.Text(title),
            Kit.Column(reason, Kit.Space()).Width(160).Height(ThreeLinesHeight));
        medals.Add(new() { TypeOfMedal = type, MaxStepCount = step, MedalCount = count, Highlight = Light });
        return tile;

        void Light(bool isOn)
        {
            sign.Color = isOn ? Theme.Gold : Theme.Faint;
            ring.Color = isOn ? Theme.Gold.Fade(0.18f) : Theme.Faint.Fade(0.15f);
            count.Color = isOn ? Theme.Text : Theme.Faint;
            title.Color = isOn ? Theme.Text : Theme.Soft;
        }
    }
}
