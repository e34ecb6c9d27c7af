namespace Fenwaith.Content;

/// <summary>
/// The screen of a battle. Information sits at the edges, the middle belongs to the aim. Looks are made here, what they do is the
/// matter of the components that get them.
/// </summary>
public static partial class BattleScreen
{
    private const float Margin = 25;

    private static readonly Color _shade = 0x0C142A;

    /// <param name="map">The land from above.</param>
    public static Node Build(Picture map)
    {
        var hud = Hud(out var camera);
        var buttons = hud.Get<GameHudController>()!;
        var parts = new Node("GameGui").Fill().And(
            Sights.SniperBorder().As(out var border), Edge("Danger", 0xE0392E, 0.36f).As(out var danger), Flash().As(out var flash), UpperShade(),
            ShotFrom("HitIndicator", Theme.Bad).As(out var hit), ShotFrom("RicoIndicator", Theme.Text).As(out var ricochet),
            new Node("Sights").Fill().And(buttons.centerGunSight!, buttons.SniperGunSightParent!, buttons.gunSightIndicator!.Node, buttons.HitMark!), new Node("OtmLayer").Fill(), Health(),
            Score(out var time, out var friends, out var enemies).As(out var score), Minimap(map), Board().As(out var board), Chat(buttons, board),
            Status(danger, buttons.boosters!).As(out var status), hud, Waiting(out var text, out var countdown, out var bar).As(out var waiting),
            Banner("Start", Words.Fight, reason: null, Theme.Action).As(out var start), Banner("Draw", Words.Draw, reason: null, Theme.Text).As(out var draw),
            Banner("Victory", Words.Victory, Words.EnemiesDestroyed, Theme.Good).As(out var victory), Banner("Defeat", Words.Defeat, Words.SideDestroyed, Theme.Bad).As(out var defeat),
            Ping().As(out var ping), FrameRate().As(out var fps));
        var gui = new GameGuiManager
        {
            gameHudController = buttons, ownVehicle = status.Get<OwnVehiclePanel>(), PingIndicator = ping, cameraButton = camera, debugFpsLabel = fps.Get<Label>(),
            timeLeft = time, MyTeamScores = friends, RivalsScores = enemies, teamIconsCtrl = score.Get<TeamIconsController>(),
            WaitingForPlayers = waiting, waitingForPlayersText = text, waitingForStartText = countdown, waitingForPlayersBar = bar, panelTeamList = waiting.Find("Teams")!.Get<PanelTeamListuUI>(),
            flash = flash, HitIndicator = hit, RicoIndicator = ricochet, sniperBlackBorder = border,
            start = start, draw = draw, victory = victory, victoryTanks = victory.Find("Reason"), defeat = defeat, defeatTanks = defeat.Find("Reason"),
        };
        score.Add(new Button { Clicked = gui.OnDoubleClickOnScore });
        return new("BattleScreen") { new ScreenLayer(), new PointerCapture(), parts.With(gui), Announcer.Build() };
    }

    /// <summary>Dims the sky behind the upper row.</summary>
    private static Node UpperShade() => new Node("UpperShade", size: new(0, 90)) { new Plate { Radius = 0, Color = _shade.Fade(0.42f), Bottom = _shade.Fade(0) } }.PinEdge(isTop: true);

    private static Node Ping()
    {
        var label = Frames.Number("", Theme.Small, side: 1);
        label.HasShade = true;
        return Kit.Text(label).With(new PingLabel { Label = label, GoodColor = Theme.Good, UsualColor = Theme.Action, BadColor = Theme.Bad }).Pin(1, 1, 88, 38).Named("Ping");
    }

    private static Node FrameRate() => Kit.Text(Frames.Number("", Theme.Tiny, Theme.Soft, side: 1)).Pin(1, 1, Margin, 88).Named("Fps");
}
