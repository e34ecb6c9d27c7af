using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The loading screen before a battle. It shows the map and the players of both teams.</summary>
public static class BattleBeginsScreen
{
    private const float SideWidth = 540, RowHeight = 82;

    /// <summary>The largest number of players for which a team's list doesn't cover the tip at the bottom.</summary>
    private const int RowsAboveTip = 6;

    private static BattleMap Map => Maps.All[Math.Max(GameConfig.MapId, 0)];

    [Resource(LobbyManageruUI.LoadingTemplate)]
    internal static Node Build()
    {
        var own = BuildTeam(Words.YourSide, isOwn: true);
        var enemies = BuildTeam(Words.Enemies, isOwn: false);
        var screen = new Node("BattleBegins")
        {
            new ScreenLayer(),
            Frames.Background().As(out var ground),
            Frames.EdgeShades(420, 460),
            Dialogs.CloseOnEscape(static () => LobbyManageruUI.Instance?.OnClickBackButton()),
            Kit.Column().Gap(2).CrossAlign(0).Pin(0.5f, 1, 0, 20).Named("Title").And(
                Kit.Text(Frames.Text(Words.BattleBegins, Theme.Big, weight: FontWeight.Bold, hasShade: true)),
                Kit.Text(Frames.Text(Phrase.Of(Map.Name), Theme.Lead, Theme.Soft, hasShade: true))),
            Kit.Row(own, enemies).Gap(50).CrossAlign(-1).Pin(0.5f, 1, 0, 134).Named("Sides"),
        };
        var rows = Math.Max(own.ChildCount, enemies.ChildCount) - 1;
        if (rows <= RowsAboveTip) screen.Add(Tip().Pin(0.5f, 0, 0, 34));
        return screen.With(new BackgroundLoader { Path = Map.PicturePath, Show = ShowLand });

        void ShowLand(string path) => ground.IsOn = Library.Find<Template>(path)?.Instantiate() == null;
    }

    /// <summary>A tip for the current map.</summary>
    internal static Node Tip() => Kit.Row().Gap(20).Pad(26, 18).Width(760).With(Frames.Panel()).Named("Tip").And(
        Parts.Icon(IconSet.Info, 30, Theme.Action),
        Kit.Lines(Phrase.Of(Map.Tip), Theme.Body, Theme.Soft).Grow());

    private static Node BuildTeam(Phrase title, bool isOwn)
    {
        // The text is lighter than the team's colour, so that it stands out against a bright sky.
        var color = (isOwn ? Theme.Friend : Theme.Enemy).Mix(Color.White, 0.5f);
        var head = Frames.Text(title, Theme.Lead, color, isOwn ? -1 : 1, FontWeight.SemiBold, hasShade: true);
        var side = Kit.Column(Kit.Text(head)).Gap(8).Width(SideWidth).Named(title.Name);
        if (GameConfig.startingList is not { } list) return side;
        foreach (var player in list.All.Select(list.GetPlayer))
        {
            var isWithUs = player.IsTeamA == GameConfig.Player.IsTeamA;
            if (player.TankId != GameNetwork.NoVehicle && isWithUs == isOwn) side.Add(Row(player, isOwn));
        }
        return side;
    }

    /// <summary>
    /// A row with a player and their vehicle. The rows of the two teams are mirrored, so that all vehicles face the centre of the screen.
    /// </summary>
    private static Node Row(GCPlayer player, bool isOwn)
    {
        var vehicle = TankManager.Instance.GetTank(player.TankId);
        var ink = player.ID == GameConfig.Player.ID ? Theme.Action : Theme.Text;
        var name = Kit.Name(player.NickName, Theme.Body, ink, side: isOwn ? -1 : 1);
        var tier = Parts.Tier(vehicle.Tier);
        var model = Kit.Text(Phrase.Untranslated(vehicle.Name), Theme.Small, Theme.Soft);
        var below = isOwn ? Kit.Row(tier, model) : Kit.Row(Kit.Space(), model, tier);
        var words = Kit.Column(name, below.Gap(10)).Gap(4).Grow();
        var picture = Parts.VehiclePicture(vehicle, 116, isMirrored: !isOwn);
        var row = isOwn ? Kit.Row(picture, words) : Kit.Row(words, picture);
        return row.Gap(18).Pad(26, 0).Height(RowHeight).With(Frames.Panel(12)).Named("Player").And(BuildTeamBar(isOwn));
    }

    /// <summary>A bar in the team's colour at the outer end of a row.</summary>
    private static Node BuildTeamBar(bool isOwn)
    {
        var plate = new RoundBox { Radius = 2, Color = isOwn ? Theme.Friend : Theme.Enemy };
        var edge = new Node("Edge", size: new(5, 0)) { plate };
        var (area, x) = (edge.Area, isOwn ? 0 : 1);
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(x, 0), new(x, 1), new(x, 0.5f));
        area.OffsetLow = new(isOwn ? 6 : -6, 12);
        area.OffsetHigh = new(0, -12);
        return edge;
    }
}
