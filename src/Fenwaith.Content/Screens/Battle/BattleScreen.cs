namespace Fenwaith.Content;

/// <summary>
/// The HUD of a battle. Its elements are placed along the edges, so that the centre of the screen stays free for aiming. This class defines
/// how they look, and the components that it adds define what they do.
/// </summary>
public static partial class BattleScreen
{
    private const float Margin = 25;

    /// <summary>
    /// Offset of the elements in the lower left corner, to the right and upwards. It makes room for the joystick on touch screens.
    /// </summary>
    private static Vector2 JoystickOffset => SystemUtils.IsMobilePlatform ? new(246, 133) : default;

    /// <summary>Dark background colour of the HUD.</summary>
    private static readonly Color _hudBackground = 0x0C142A;
    /// <summary>Dark background colour of the labels over vehicles and flags.</summary>
    private static readonly Color _labelBackground = 0x0C1220;

    /// <param name="map">The image of the minimap.</param>
    /// <param name="places">The positions on the map. If they include flags or bases, a team can also win the battle by capturing
    /// those.</param>
    public static Node Build(Picture map, BattlePlaces? places = null)
    {
        var (aim, won, lost) = places switch
        {
            { Flags: not null } => (Words.FetchTheirFlag, Words.TheirFlagIsOurs, Words.OurFlagIsLost),
            { Bases: not null } => (Words.TakeTheirBase, Words.TheirBaseIsOurs, Words.OurBaseIsLost),
            _ => (Words.DestroyThemAll, Words.EnemiesDestroyed, Words.TeamDestroyed),
        };
        var hud = Hud(out var camera);
        var buttons = hud.Get<GameHudController>()!;
        var board = MessageBoard();
        var parts = new Node("GameGui").Fill().And(
            Crosshairs.SniperBorder().As(out var border),
            BuildVignette("Danger", 0xE0392E, 0.36f).As(out var danger),
            Flash().As(out var flash),
            TopGradient(),
            HitDirection("HitIndicator", Theme.Bad).As(out var hit),
            HitDirection("RicoIndicator", Theme.Text).As(out var ricochet),
            new Node("Sights").Fill().And(
                buttons.assistedStaticAiming!.Node,
                buttons.assistedActiveAiming!.Node,
                buttons.centerGunSight!,
                buttons.SniperGunSightParent!,
                buttons.gunSightIndicator!.Node,
                buttons.HitMarker!),
            new Node("OtmLayer").Fill(),
            new Node("Marks").Fill(), // markers of flags and bases, drawn over the triangles of vehicles
            Health(),
            Score(out var time, out var friends, out var enemies).As(out var score),
            Minimap(map).As(out var minimap),
            board,
            Chat(buttons, board),
            BuildStatusPanel(danger, buttons.boosters!).As(out var status),
            hud,
            Waiting(out var text, out var countdown, out var bar).As(out var waiting),
            Banner("Start", Words.Fight, Theme.Action, aim).As(out var start),
            Banner("Draw", Words.Draw, Theme.Text).As(out var draw),
            Banner("Victory", Words.Victory, Theme.Good, Words.EnemiesDestroyed, won).As(out var victory),
            Banner("Defeat", Words.Defeat, Theme.Bad, Words.TeamDestroyed, lost).As(out var defeat),
            Kit.Column().Gap(8).CrossAlign(0).Pin(0.5f, 1, 0, BelowStates).Named("News").And(
                FlagProgressBar(),
                FlagMessage("BringFlag", Words.BringFlagHome, Theme.Action).As(out var deliver),
                FlagMessage("FlagMissing", Words.OurFlagMissing, Theme.Enemy).As(out var missing),
                FlagMessage("FlagReturned", Words.OurFlagIsBack, Theme.Friend).As(out var returned),
                FlagMessage("FlagStolen", Words.OurFlagTaken, Theme.Enemy).As(out var stolen),
                FlagMessage("FlagTaken", Words.TheirFlagTaken, Theme.Friend).As(out var taken)),
            BaseBar("MainBase", width: 230, Words.StayForBase).As(out var mainBase),
            BaseBar("OtherBase", width: 120).As(out var otherBase),
            Ping().As(out var ping),
            FrameRate().As(out var fps));
        var gui = new GameGuiManager
        {
            gameHudController = buttons,
            Shooting = hud.Find("Shooting")?.Get<Shooting>(),
            AutoAimController = buttons.aimSwitch!.Get<AutoAimSwitcher>(),
            ownVehicle = status.Get<OwnVehiclePanel>(),
            PingIndicator = ping,
            cameraButton = camera,
            debugFpsLabel = fps.Get<Label>(),
            timeLeft = time,
            MyTeamScores = friends,
            RivalsScores = enemies,
            teamIconsCtrl = score.Get<TeamIconsController>(),
            WaitingForPlayers = waiting,
            waitingForPlayersText = text,
            waitingForStartText = countdown,
            waitingForPlayersBar = bar,
            panelTeamList = waiting.Get<PanelTeamListuUI>(),
            flash = flash,
            HitIndicator = hit,
            RicoIndicator = ricochet,
            sniperBlackBorder = border,
            start = start,
            draw = draw,
            victory = victory,
            victoryTanks = victory.Child(1),
            victoryFlag = victory.Child(2),
            defeat = defeat,
            defeatTanks = defeat.Child(1),
            defeatFlag = defeat.Child(2),
            friendlyFlagMissing = missing,
            ctfFriendlyFlagReturned = returned,
            ctfFriendlyFlagStolen = stolen,
            ctfEnemyFlagStolen = taken,
            ctfDeliverTheFlag = deliver,
            MainBaseProgressbar = mainBase.Get<BaseProgressbar>(),
            SecondaryBaseProgressbar = otherBase.Get<BaseProgressbar>(),
        };
        score.Add(new Button { Clicked = gui.OnDoubleClickOnScore });
        if (places?.Flags != null || places?.Bases != null)
            AddObjectiveMarkers(parts, minimap, hasFlags: places.Flags != null);
        return new("BattleScreen")
        {
            new ScreenLayer(),
            new PointerCapture(),
            BoosterScreen.Icons(),
            parts.With(gui),
            Announcer.Build(),
        };
    }

    /// <summary>Darkens the sky behind the elements at the top of the screen.</summary>
    private static Node TopGradient()
    {
        var plate = new RoundBox { Radius = 0, Color = _hudBackground.Fade(0.42f), Bottom = _hudBackground.Fade(0) };
        return new Node("UpperShade", size: new(0, 90)) { plate }.PinEdge(isTop: true);
    }

    private static Node Ping()
    {
        var label = Frames.Number("", Theme.Small, side: 1);
        label.HasOutline = true;
        var look = new PingLabel { Label = label, GoodColor = Theme.Good, UsualColor = Theme.Action, BadColor = Theme.Bad };
        // vehicle names rarely appear this high on the screen
        return Kit.Row(Kit.Text(label)).With(look).Pin(1, 1, 88, 38).Named("Ping");
    }

    private static Node FrameRate()
    {
        var label = Frames.Number("", Theme.Small, side: 1);
        label.HasOutline = true; // keeps the number readable in front of a bright sky
        return Kit.Text(label).Pin(1, 1, Margin, 88).Named("Fps");
    }
}
