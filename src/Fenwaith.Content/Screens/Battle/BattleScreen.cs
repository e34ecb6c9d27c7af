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
    /// <param name="mapPositions">The positions on the map. If they include flags or bases, a team can also win the battle by capturing
    /// those.</param>
    public static Node Build(Picture map, BattlePositions? mapPositions = null)
    {
        var (objective, victoryReason, defeatReason) = mapPositions switch
        {
            { Flags: not null } => (UiText.CaptureTheirFlag, UiText.CapturedEnemyFlag, UiText.OurFlagIsLost),
            { Bases: not null } => (UiText.CaptureTheirBase, UiText.CapturedEnemyBase, UiText.OurBaseIsLost),
            _ => (UiText.DestroyThemAll, UiText.EnemiesDestroyed, UiText.TeamDestroyed),
        };
        var hud = BuildHud(out var cameraButton);
        var hudController = hud.Get<GameHudController>()!;
        var messageBoard = BuildMessageBoard();
        var elements = new Node("GameGui").Fill().WithChildren(
            Crosshairs.BuildScopeBorder().AssignTo(out var scopeBorder),
            BuildVignette("Danger", 0xE0392E, 0.36f).AssignTo(out var dangerVignette),
            BuildFlash().AssignTo(out var flash),
            BuildTopGradient(),
            BuildHitIndicator("HitIndicator", Theme.DangerColor).AssignTo(out var hitIndicator),
            BuildHitIndicator("RicoIndicator", Theme.TextColor).AssignTo(out var ricochetIndicator),
            new Node("Sights").Fill().WithChildren(
                hudController.assistedStaticAiming!.Node,
                hudController.assistedActiveAiming!.Node,
                hudController.centerGunSight!,
                hudController.SniperGunSightParent!,
                hudController.gunSightIndicator!.Node,
                hudController.HitMarker!),
            new Node("OtmLayer").Fill(),
            new Node("Marks").Fill(), // markers of flags and bases, drawn over the triangles of vehicles
            BuildHealthBar(),
            BuildScore(out var timeLabel, out var ownTeamCounts, out var enemyTeamCounts).AssignTo(out var scoreRow),
            BuildMinimap(map).AssignTo(out var minimap),
            messageBoard,
            BuildChat(hudController, messageBoard),
            BuildStatusPanel(dangerVignette, hudController.boosters!).AssignTo(out var statusPanel),
            hud,
            BuildWaitingPanel(out var waitingLabel, out var countdownLabel, out var waitingBar).AssignTo(out var waitingPanel),
            BuildBanner("Start", UiText.Fight, Theme.PrimaryColor, objective).AssignTo(out var startBanner),
            BuildBanner("Draw", UiText.Draw, Theme.TextColor).AssignTo(out var drawBanner),
            BuildBanner("Victory", UiText.Victory, Theme.SuccessColor, UiText.EnemiesDestroyed, victoryReason)
                .AssignTo(out var victoryBanner),
            BuildBanner("Defeat", UiText.Defeat, Theme.DangerColor, UiText.TeamDestroyed, defeatReason).AssignTo(out var defeatBanner),
            Layout.Column().Gap(8).CrossAlign(0).Pin(0.5f, 1, 0, ObjectiveStatesBottom).Named("News").WithChildren(
                BuildFlagProgressBar(),
                BuildFlagMessage("BringFlag", UiText.BringFlagHome, Theme.PrimaryColor).AssignTo(out var deliverMessage),
                BuildFlagMessage("FlagMissing", UiText.RecoverOurFlagFirst, Theme.Enemy).AssignTo(out var missingMessage),
                BuildFlagMessage("FlagReturned", UiText.OurFlagIsBack, Theme.Friend).AssignTo(out var returnedMessage),
                BuildFlagMessage("FlagStolen", UiText.OurFlagTaken, Theme.Enemy).AssignTo(out var stolenMessage),
                BuildFlagMessage("FlagTaken", UiText.TheirFlagTaken, Theme.Friend).AssignTo(out var takenMessage)),
            BuildBaseProgressBar("MainBase", width: 230, UiText.StayToTakeBase).AssignTo(out var mainBase),
            BuildBaseProgressBar("OtherBase", width: 120).AssignTo(out var otherBase),
            BuildPing().AssignTo(out var pingIndicator),
            BuildFrameRate().AssignTo(out var frameRateNode));
        var guiManager = new GameGuiManager
        {
            gameHudController = hudController,
            Shooting = hud.Find("Shooting")?.Get<Shooting>(),
            AutoAimController = hudController.aimAssistSwitch!.Get<AutoAimSwitcher>(),
            ownVehiclePanel = statusPanel.Get<OwnVehiclePanel>(),
            PingIndicator = pingIndicator,
            cameraButton = cameraButton,
            debugFpsLabel = frameRateNode.Get<Label>(),
            timeLeft = timeLabel,
            MyTeamScores = ownTeamCounts,
            RivalsScores = enemyTeamCounts,
            teamIconsCtrl = scoreRow.Get<TeamIconsController>(),
            WaitingForPlayers = waitingPanel,
            waitingForPlayersText = waitingLabel,
            waitingForStartText = countdownLabel,
            waitingForPlayersBar = waitingBar,
            panelTeamList = waitingPanel.Get<PanelTeamListuUI>(),
            flash = flash,
            HitIndicator = hitIndicator,
            RicoIndicator = ricochetIndicator,
            sniperBlackBorder = scopeBorder,
            start = startBanner,
            draw = drawBanner,
            victory = victoryBanner,
            victoryTanks = victoryBanner.Child(1),
            victoryFlag = victoryBanner.Child(2),
            defeat = defeatBanner,
            defeatTanks = defeatBanner.Child(1),
            defeatFlag = defeatBanner.Child(2),
            friendlyFlagMissing = missingMessage,
            ctfFriendlyFlagReturned = returnedMessage,
            ctfFriendlyFlagStolen = stolenMessage,
            ctfEnemyFlagStolen = takenMessage,
            ctfDeliverTheFlag = deliverMessage,
            MainBaseProgressbar = mainBase.Get<BaseProgressbar>(),
            SecondaryBaseProgressbar = otherBase.Get<BaseProgressbar>(),
        };
        scoreRow.Add(new Button { Clicked = guiManager.OnDoubleClickOnScore });
        if (mapPositions?.Flags != null || mapPositions?.Bases != null)
            AddObjectiveMarkers(elements, minimap, hasFlags: mapPositions.Flags != null);
        return new("BattleScreen")
        {
            new ScreenLayer(),
            new PointerCapture(),
            BoosterScreen.CreateIconList(),
            elements.With(guiManager),
            Announcer.Build(),
        };
    }

    /// <summary>Darkens the sky behind the elements at the top of the screen.</summary>
    private static Node BuildTopGradient()
    {
        var background = new RoundedPanel { Radius = 0, Color = _hudBackground.Fade(0.42f), BottomColor = _hudBackground.Fade(0) };
        return new Node("UpperShade", size: new(0, 90)) { background }.PinToEdge(isTop: true);
    }

    private static Node BuildPing()
    {
        var label = Frames.CreateNumberLabel("", Theme.SmallFontSize, alignment: 1);
        label.HasOutline = true;
        var pingLabel = new PingLabel
        {
            Label = label,
            GoodColor = Theme.SuccessColor,
            MediumColor = Theme.PrimaryColor,
            BadColor = Theme.DangerColor,
        };
        // The ping is in a corner that vehicle names rarely cover.
        return Layout.Row(Layout.Text(label)).With(pingLabel).Pin(1, 1, 88, 38).Named("Ping");
    }

    private static Node BuildFrameRate()
    {
        var label = Frames.CreateNumberLabel("", Theme.SmallFontSize, alignment: 1);
        label.HasOutline = true; // keeps the number readable in front of a bright sky
        return Layout.Text(label).Pin(1, 1, Margin, 88).Named("Fps");
    }
}
