namespace Fenwaith.Content;

// The tree of all elements, and the component that updates them.
public static partial class BattleScreen
{
    private sealed class Elements
    {
        private readonly BattlePositions? _mapPositions;
        private readonly Node _minimap;
        private readonly Node _cameraButton = HudButtons.BuildCameraButton();
        private readonly Node _buttons;
        private readonly GameHudController _buttonController;
        private readonly OwnVehiclePanel _ownVehiclePanel;
        private readonly Node _scopeBorder = Crosshairs.BuildScopeBorder();
        private readonly HitEffects _hitEffects = new();
        private readonly ScoreRow _score = new();
        private readonly WaitingPanel _waitingPanel = new();
        private readonly BattleBanners _banners;
        private readonly FlagMessages _flagMessages = new();
        private readonly BaseProgressbar _mainBaseBar = CreateBaseProgressBar("MainBase", width: 230, UiText.StayToTakeBase);
        private readonly BaseProgressbar _otherBaseBar = CreateBaseProgressBar("OtherBase", width: 120);
        private readonly Node _ping = BuildPing();
        private readonly Label _frameRateLabel = Frames.CreateNumberLabel("", Theme.SmallFontSize, alignment: 1);

        public Elements(Picture map, BattlePositions? mapPositions)
        {
            _mapPositions = mapPositions;
            _minimap = BuildMinimap(map);
            _buttons = BuildHud(_cameraButton);
            _buttonController = _buttons.Get<GameHudController>()!;
            _ownVehiclePanel = CreateStatusPanel(_hitEffects.DangerVignette, _buttonController.boosters!);
            _banners = new(mapPositions);
            _frameRateLabel.HasOutline = true; // keeps the number readable in front of a bright sky
        }

        public Node Build()
        {
            var guiManager = CreateManager();
            _score.Node.Add(new Button { Clicked = guiManager.OnDoubleClickOnScore });
            var messageBoard = BuildMessageBoard();
            var screen = new Node("GameGui").Fill().WithChildren(
                _scopeBorder,
                _hitEffects.DangerVignette,
                _hitEffects.Flash,
                BuildTopGradient(),
                _hitEffects.HitIndicator,
                _hitEffects.RicochetIndicator,
                BuildSights(_buttonController),
                new Node("OtmLayer").Fill(),
                new Node("Marks").Fill(), // markers of flags and bases, drawn over the triangles of vehicles
                BuildHealthBar(),
                _score.Node,
                _minimap,
                messageBoard,
                BuildChat(_buttonController, messageBoard),
                _ownVehiclePanel.Node,
                _buttons,
                _waitingPanel.Node,
                _banners.Start,
                _banners.Draw,
                _banners.Victory.Node,
                _banners.Defeat.Node,
                _flagMessages.Node,
                _mainBaseBar.Node,
                _otherBaseBar.Node,
                _ping,
                Layout.Text(_frameRateLabel).Pin(1, 1, Margin, 88).Named("Fps"));
            if (_mapPositions is { Flags: not null } or { Bases: not null })
                AddObjectiveMarkers(screen, _minimap, hasFlags: _mapPositions.Flags != null);
            return screen.With(guiManager);
        }

        private GameGuiManager CreateManager() => new()
        {
            gameHudController = _buttonController,
            Shooting = _buttons.Find("Shooting")?.Get<Shooting>(),
            AutoAimController = _buttonController.aimAssistSwitch!.Get<AutoAimSwitcher>(),
            cameraButton = _cameraButton,
            ownVehiclePanel = _ownVehiclePanel,
            sniperBlackBorder = _scopeBorder,
            PingIndicator = _ping,
            debugFpsLabel = _frameRateLabel,

            flash = _hitEffects.Flash,
            HitIndicator = _hitEffects.HitIndicator,
            RicoIndicator = _hitEffects.RicochetIndicator,

            timeLeft = _score.TimeLeft,
            MyTeamScores = _score.OwnTeamCounts,
            RivalsScores = _score.EnemyTeamCounts,
            teamIconsCtrl = _score.TeamIcons,

            WaitingForPlayers = _waitingPanel.Node,
            waitingForPlayersText = _waitingPanel.Caption,
            waitingForStartText = _waitingPanel.Countdown,
            waitingForPlayersBar = _waitingPanel.ProgressBar,
            panelTeamList = _waitingPanel.Teams,

            start = _banners.Start,
            draw = _banners.Draw,
            victory = _banners.Victory.Node,
            victoryTanks = _banners.Victory.DestructionReason,
            victoryFlag = _banners.Victory.ObjectiveReason,
            defeat = _banners.Defeat.Node,
            defeatTanks = _banners.Defeat.DestructionReason,
            defeatFlag = _banners.Defeat.ObjectiveReason,

            ctfDeliverTheFlag = _flagMessages.BringFlagHome,
            friendlyFlagMissing = _flagMessages.OwnFlagMissing,
            ctfFriendlyFlagReturned = _flagMessages.OwnFlagReturned,
            ctfFriendlyFlagStolen = _flagMessages.OwnFlagTaken,
            ctfEnemyFlagStolen = _flagMessages.EnemyFlagTaken,
            MainBaseProgressbar = _mainBaseBar,
            SecondaryBaseProgressbar = _otherBaseBar,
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
}
