using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>Seen while the map is made ready: where the battle is, and who fights.</summary>
public static class BattleBeginsScreen
{
    private const float SideWidth = 540, RowHeight = 82;

    /// <summary>With longer lists the tip has no room.</summary>
    private const int RowsAboveTip = 6;

    private static BattleMap Map => Maps.All[Math.Max(GameConfig.MapId, 0)];

    [Resource(LobbyManageruUI.LoadingTemplate)]
    internal static Node Build()
    {
        var (own, enemies) = (Side(Words.YourSide, isOwn: true), Side(Words.Enemies, isOwn: false));
        var screen = new Node("BattleBegins")
        {
            new ScreenLayer(), Frames.Ground().As(out var ground), Frames.Veils(420, 460), Dialogs.Escape(static () => LobbyManageruUI.Instance?.OnClickBackButton()),
            Kit.Column(
                Kit.Text(Frames.Text(Words.BattleBegins, Theme.Big, weight: FontWeight.Bold, hasShade: true)),
                Kit.Text(Frames.Text(Phrase.Of(Map.Name), Theme.Lead, Theme.Soft, hasShade: true))).Gap(2).Across(0).Pin(0.5f, 1, 0, 20).Named("Title"),
            Kit.Row(own, enemies).Gap(50).Across(-1).Pin(0.5f, 1, 0, 134).Named("Sides"),
        };
        if (Math.Max(own.ChildCount, enemies.ChildCount) <= RowsAboveTip + 1) screen.Add(Tip().Pin(0.5f, 0, 0, 34));
        screen.Add(new WhenPrepared { Path = Map.PicturePath, Show = path => ground.IsOn = Library.Find<Template>(path)?.Make() == null });
        return screen;
    }

    private static Node Tip() => Kit.Row(Parts.Sign(Signs.Info, 30, Theme.Action), Kit.Lines(Phrase.Of(Map.Tip), Theme.Body, Theme.Soft).Grow())
        .Gap(20).Pad(26, 18).Wide(760).With(Frames.Panel()).Named("Tip");

    private static Node Side(Phrase title, bool isOwn)
    {
        var color = (isOwn ? Theme.Friend : Theme.Enemy).Mix(Color.White, 0.5f); // the sky behind may be as bright as the side's own colour
        var side = Kit.Column(Kit.Text(Frames.Text(title, Theme.Lead, color, isOwn ? -1 : 1, FontWeight.SemiBold, hasShade: true))).Gap(8).Wide(SideWidth).Named(title.Name);
        if (GameConfig.startingList is not { } list) return side;
        foreach (var player in list.All.Select(list.GetPlayer))
            if (player.TankId != GameNetwork.NoVehicle && player.IsTeamA == GameConfig.Player.IsTeamA == isOwn) side.Add(Row(player, isOwn));
        return side;
    }

    /// <summary>The two sides mirror each other, so that the vehicles face the middle.</summary>
    private static Node Row(GCPlayer player, bool isOwn)
    {
        var vehicle = TankManager.Instance.GetTank(player.TankId);
        var name = Kit.Name(player.NickName, Theme.Body, player.ID == GameConfig.Player.ID ? Theme.Action : Theme.Text, side: isOwn ? -1 : 1);
        var (tier, model) = (Parts.Tier(vehicle.Tier), Kit.Text(Phrase.Same(vehicle.Name), Theme.Small, Theme.Soft));
        var words = Kit.Column(name, (isOwn ? Kit.Row(tier, model) : Kit.Row(Kit.Space(), model, tier)).Gap(10)).Gap(4).Grow();
        var place = Parts.VehiclePicture(vehicle, 116, isMirrored: !isOwn);
        var row = (isOwn ? Kit.Row(place, words) : Kit.Row(words, place)).Gap(18).Pad(26, 0).High(RowHeight).With(Frames.Panel(12)).Named("Player");
        row.Add(Edge(isOwn));
        return row;
    }

    /// <summary>A line in the side's colour on the outer end.</summary>
    private static Node Edge(bool isOwn)
    {
        var edge = new Node("Edge", size: new(5, 0)) { new Plate { Radius = 2, Color = isOwn ? Theme.Friend : Theme.Enemy } };
        var outer = isOwn ? 0 : 1;
        (edge.Area.AnchorLow, edge.Area.AnchorHigh, edge.Area.Pivot) = (new(outer, 0), new(outer, 1), new(outer, 0.5f));
        (edge.Area.OffsetLow, edge.Area.OffsetHigh) = (new(isOwn ? 6 : -6, 12), new(0, -12));
        return edge;
    }
}
