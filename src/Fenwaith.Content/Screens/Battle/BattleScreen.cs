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
    internal static readonly Color HudBackground = 0x0C142A;
    /// <summary>Dark background colour of the labels over vehicles and flags.</summary>
    private static readonly Color _labelBackground = 0x0C1220;

    /// <param name="map">The image of the minimap.</param>
    /// <param name="mapPositions">The positions on the map. If they include flags or bases, a team can also win the battle by capturing
    /// those.</param>
    public static Node Build(Picture map, BattlePositions? mapPositions = null)
    {
        var cameraButton = HudButtons.BuildCameraButton();
        var hud = BuildHud(cameraButton);
        var hudController = hud.Get<GameHudController>()!;
        var hitEffects = new HitEffects();
        var score = new ScoreRow();
        var waitingPanel = new WaitingPanel();
        var banners = new BattleBanners(mapPositions);
        var flagMessages = new FlagMessages();
        var ownVehiclePanel = CreateStatusPanel(hitEffects.DangerVignette, hudController.boosters!);
        var mainBaseBar = CreateBaseProgressBar("MainBase", width: 230, UiText.StayToTakeBase);
        var otherBaseBar = CreateBaseProgressBar("OtherBase", width: 120);
        var scopeBorder = Crosshairs.BuildScopeBorder();
        var pingIndicator = BuildPing();
        var frameRateLabel = Frames.CreateNumberLabel("", Theme.SmallFontSize, alignment: 1);
        frameRateLabel.HasOutline = true; // keeps the number readable in front of a bright sky
        var guiManager = new GameGuiManager
        {
            gameHudController = hudController,
            Shooting = hud.Find("Shooting")?.Get<Shooting>(),
            AutoAimController = hudController.aimAssistSwitch!.Get<AutoAimSwitcher>(),
            ownVehiclePanel = ownVehiclePanel,
            cameraButton = cameraButton,
            PingIndicator = pingIndicator,
            debugFpsLabel = frameRateLabel,
            sniperBlackBorder = scopeBorder,

            flash = hitEffects.Flash,
            HitIndicator = hitEffects.HitIndicator,
            RicoIndicator = hitEffects.RicochetIndicator,

            timeLeft = score.TimeLeft,
            MyTeamScores = score.OwnTeamCounts,
            RivalsScores = score.EnemyTeamCounts,
            teamIconsCtrl = score.TeamIcons,

            WaitingForPlayers = waitingPanel.Node,
            waitingForPlayersText = waitingPanel.Caption,
            waitingForStartText = waitingPanel.Countdown,
            waitingForPlayersBar = waitingPanel.ProgressBar,
            panelTeamList = waitingPanel.Teams,

            start = banners.Start,
            draw = banners.Draw,
            victory = banners.Victory.Node,
            victoryTanks = banners.Victory.DestructionReason,
            victoryFlag = banners.Victory.ObjectiveReason,
            defeat = banners.Defeat.Node,
            defeatTanks = banners.Defeat.DestructionReason,
            defeatFlag = banners.Defeat.ObjectiveReason,

            ctfDeliverTheFlag = flagMessages.BringFlagHome,
            friendlyFlagMissing = flagMessages.OwnFlagMissing,
            ctfFriendlyFlagReturned = flagMessages.OwnFlagReturned,
            ctfFriendlyFlagStolen = flagMessages.OwnFlagTaken,
            ctfEnemyFlagStolen = flagMessages.EnemyFlagTaken,
            MainBaseProgressbar = mainBaseBar,
            SecondaryBaseProgressbar = otherBaseBar,
        };
        score.Node.Add(new Button { Clicked = guiManager.OnDoubleClickOnScore });
        var minimap = BuildMinimap(map);
        var messageBoard = BuildMessageBoard();
        var elements = new Node("GameGui").Fill().WithChildren(
            scopeBorder,
            hitEffects.DangerVignette,
            hitEffects.Flash,
            BuildTopGradient(),
            hitEffects.HitIndicator,
            hitEffects.RicochetIndicator,
            BuildSights(hudController),
            new Node("OtmLayer").Fill(),
            new Node("Marks").Fill(), // markers of flags and bases, drawn over the triangles of vehicles
            BuildHealthBar(),
            score.Node,
            minimap,
            messageBoard,
            BuildChat(hudController, messageBoard),
            ownVehiclePanel.Node,
            hud,
            waitingPanel.Node,
            banners.Start,
            banners.Draw,
            banners.Victory.Node,
            banners.Defeat.Node,
            flagMessages.Node,
            mainBaseBar.Node,
            otherBaseBar.Node,
            pingIndicator,
            Layout.Text(frameRateLabel).Pin(1, 1, Margin, 88).Named("Fps"));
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

    /// <summary>The crosshairs, and everything else that is shown around the point that the player aims at.</summary>
    private static Node BuildSights(GameHudController hud) => new Node("Sights").Fill().WithChildren(
        hud.assistedStaticAiming!.Node,
        hud.assistedActiveAiming!.Node,
        hud.centerGunSight!,
        hud.SniperGunSightParent!,
        hud.gunSightIndicator!.Node,
        hud.HitMarker!);

    /// <summary>Darkens the sky behind the elements at the top of the screen.</summary>
    private static Node BuildTopGradient()
    {
        var background = new RoundedPanel { Radius = 0, Color = HudBackground.Fade(0.42f), BottomColor = HudBackground.Fade(0) };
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
}
