namespace Fenwaith.Game;

/// <summary>
/// Runs the battle in a map's scene, from the wait for the other players to the result. Each part of the battle is a
/// class of its own. This component creates them, gives them what they need, and calls them when it is their turn.
/// </summary>
public sealed partial class GameManager : Component, IRegistered
{
    private readonly NetworkSession _network = GameNetwork.Session;
    private readonly UserSettings _profile = UserSettings.Instance;
    private readonly BotHostSettings _botHost = BotHostSettings.Current;
    private readonly KillConfirmation _killConfirmation;
    private bool _isReady;

    public GameManager()
    {
        // The parts use each other, so each one is created after those that it needs.
        Phase = new(_network);
        View = new(Vehicles);
        PlayerControls = new(this, Phase, Vehicles, View);

        var fightingVehicles = new FightingVehicles(_network, Vehicles, Score);
        var log = new BattleLog(_network, fightingVehicles);
        Damage = new(_network, Phase, Vehicles, Stats, log);
        _killConfirmation = new(_network, Phase, Vehicles, Stats);
        OwnVehicleChanges = new(_network, Phase, Stats, Damage, PlayerControls, View, _profile);

        // The end of the battle
        Rewards = new(_profile, UserManager.Instance, Stats, _botHost);
        Rewards.Credited += QualityChoice.MakeAfterFirstBattle;
        var exit = new BattleExit(this, _network, _botHost);
        End = new(exit, Phase, Vehicles, Score, Rewards, PlayerControls, _botHost, TeamPlay.War);
        Result = new(_network, Phase, End, Vehicles, fightingVehicles, log);
        SurvivorRule = new(Phase, Vehicles, Score, fightingVehicles, Result);

        // Waiting for others: before the start, as a bot host, and after a lost connection
        Countdown = new(_network, Phase, Vehicles, View);
        HostDuty = new(this, _botHost, _network, Phase, Vehicles, View, End);
        Restorer = new(_network, Phase, Vehicles, Countdown, SurvivorRule, Stats, View);
    }

    /// <summary>The battle in the current scene. Logs a warning if there is none.</summary>
    public static GameManager? Instance
    {
        get
        {
            if (Registry<GameManager>.NewestComponent is { } battle) return battle;
            LogOnce.Warn("GameManager.instance is null! Either bad GameManager.Instance call or GameManager is not in the scene.");
            LogOnce.Warn("Not find GameManager object");
            return null;
        }
    }

    /// <summary>Whether the scene of the battle is set up. Vehicles that arrive earlier are set up afterwards.</summary>
    public static bool IsReady => Registry<GameManager>.NewestComponent is { _isReady: true };

    /// <summary>Whether the player is on team A. In training, their vehicle decides that.</summary>
    public bool IsMyTankInTeamA =>
        _network.IsOffline && Vehicles.Own is { } ownVehicle ? ownVehicle.Owner.IsTeamA : _network.Roster.Player.IsTeamA;

    public BattleVehicles Vehicles { get; } = new();
    public BattleDamage Damage { get; }
    public PlayerControls PlayerControls { get; }
    public PlayerView View { get; }
    internal BattleRewards Rewards { get; }
    internal BattleEnd End { get; }
    internal GameScore Score { get; } = new();
    internal GameStats Stats { get; } = GameStats.Instance;
    internal BattlePhase Phase { get; }
    internal OwnVehicleChanges OwnVehicleChanges { get; }
    internal RoomResult Result { get; }
    internal SurvivorRule SurvivorRule { get; }
    internal StartCountdown Countdown { get; }
    internal BotHostDuty HostDuty { get; } // does nothing on a player's client
    internal BattleRestorer Restorer { get; }
    internal OverheadLabels? VehicleLabels { get; private set; }

    public override void OnCreated()
    {
        VehicleLabels = Node.Get<OverheadLabels>();
        View.Connect(GameGuiManager.Instance, Scenes.MainCamera?.Node.Get<PlayerCamera>(), TankLodSpotManager.Instance);
        PrepareForBattle();
        GameLoader.Instance.OnSceneLoaded();
        var loadingSeconds = _network.IsOffline ? 0 : Math.Max(GameLoader.Instance.GetLoadingDuration(), 0);
        Stats.BeginBattle(TeamPlay.Party, loadingSeconds);
        SurvivorRule.SetUp(_network, Stats.Party);
        if (!GameConfig.IsTutorial) App.Quitting += End.OnGameClosing;
    }

    /// <summary>Prepares those parts of the game that outlive a scene.</summary>
    private void PrepareForBattle()
    {
        Begin(PoolManager.Instance.SetUp()); // the pooled objects were destroyed with the scene of the last battle
        GameAudioManager.Instance.Setup(View.Camera);
        Layers.IgnoreCollision(GameLayers.WheelCollider, GameLayers.IgnoreWheelCollider);
        Controls.ResetAxes();
    }

    public override void OnDestroyed() => App.Quitting -= End.OnGameClosing;

    public override void OnStarted()
    {
        Rewards.SetSceneParts(Registry<BackEndManager>.NewestComponent, AIManager.Instance?.Census);
        if (GameConfig.IsTutorial) ObjectFactory.Instance.CreateSceneNodeByPath(TutorialManager.TemplatePath);
        else if (!_network.IsOffline)
        {
            Countdown.Begin(isBotHost: _botHost.IsActive);
            HostDuty.LeaveUnlessStarted();
        }
        ApplyUserSettings();
        _isReady = true;
    }

    /// <summary>Called if the map has flags or bases, which can also decide the battle.</summary>
    internal void SetObjectives(CtfManager objectives)
    {
        Result.Objectives = objectives;
        Damage.Reports.Objectives = objectives;
    }

    public void ApplyUserSettings()
    {
        View.Camera?.ApplyUserSettings();
        var isLowQuality = _profile.Options.IsLowQuality;
        QualityManager.Instance?.RefreshObjectsAccordingToQuality(isLowQuality);
        foreach (var vehicle in Vehicles.All) vehicle.ApplyGraphicsQuality(isLowQuality);
    }

    public override void OnFrame()
    {
        if (!_isReady || Phase.IsReconnecting) return;
        SurvivorRule.Update();
        if (Phase.IsFighting && Phase.IsTimeUp) Result.Report(GameResultEnum.Draw);
        else if (Phase.IsWaiting && Countdown.Update()) StartBattle();
        if (Controls.WentUp(Key.Escape) && !Phase.IsOver) PlayerControls.OpenMenu();
    }

    public override void OnPhysicsStep() => PlayerControls.KeepHeldVehicleInPlace();

    internal void StartBattle()
    {
        if (!Phase.IsWaiting) return;
        var backEnd = BackEndManager.Instance;
        backEnd?.Prices.FetchMedalRewards(); // the results show these prices and rewards
        backEnd?.Prices.FetchVehiclePrices();
        // Nothing is used up in training, or if the player arrives after the battle has ended.
        if (!GameConfig.IsTutorial && !Result.IsDecided) Rewards.ConsumeItems(Vehicles.Own);

        Phase.Start();
        PlayerControls.EnableAndReleaseVehicle();
        Score.Update(Vehicles.All);
        Vehicles.RefreshColliders();
        Vehicles.Own?.Aiming.Player.Assist.CreateAimSpheres();

        foreach (var listener in IBattleListener.All) listener.OnBattleStarted();
        SurvivorRule.OnVehiclesMayArrive(mayBattleBeOver: Result.IsDecided);
        if (!GameConfig.IsTutorial) AIManager.Instance?.StartBots();
        HostDuty.OnBattleStarted();
    }

    /// <summary>Called for each vehicle once its settings have been applied.</summary>
    internal void OnVehicleJoined(VehicleController vehicle)
    {
        Log.Info($"OnTankJoinedTheGame # '{Vehicles.All.Count + 1}'");
        Vehicles.Add(vehicle);
        Stats.RefreshPlayers(Vehicles.All);
        foreach (var listener in IBattleListener.All) listener.OnVehiclesChanged(Vehicles.All);
        HostDuty.OnVehicleJoined();

        var isBackAfterReconnect = Restorer.LastKnownStates.HasVehicleOf(vehicle.PlayerId);
        if (!GameConfig.IsTutorial && !isBackAfterReconnect)
            foreach (var listener in IBattleListener.All) listener.OnVehicleJoined(vehicle);

        if (!Phase.HasStarted)
        {
            Countdown.ProposeStartIfAllArrived();
            return;
        }
        SurvivorRule.RequestVehicleCount();
        vehicle.BotParts.Driver?.StartBot(); // a bot that arrives during the battle, after a reconnect, starts at once
    }

    /// <summary>Called when a vehicle has just been destroyed, on this client or another one.</summary>
    /// <param name="shooterNode">The vehicle that fired the last shot. For magma, fire and mines, this is the destroyed vehicle itself, and
    /// nobody gets the kill.</param>
    internal void OnVehicleDestroyed(VehicleController vehicle, Node? shooterNode)
    {
        // Ignore vehicles that were already wrecks when they arrived on this client.
        if (Vehicles.Find(vehicle.Node) == null) return;
        var shooter = Vehicles.Find(shooterNode);
        if (shooter == vehicle) shooter = null;

        if (vehicle.IsMine) OwnVehicleChanges.OnDestroyed(vehicle);
        SurvivorRule.RequestVehicleCount();
        HostDuty.LeaveWhenNotNeeded();
        foreach (var listener in IBattleListener.All) listener.OnVehicleDestroyed(vehicle);
        Begin(_killConfirmation.Await(vehicle, shooter));
    }

    /// <summary>Hides the name and marks over a vehicle for a moment. Otherwise they would show where it has gone.</summary>
    internal void HideLabelAfterTeleport(VehicleController vehicle)
    {
        if (Vehicles.Find(vehicle.Node) != null) VehicleLabels?.HideBriefly(vehicle);
    }

    /// <summary>Called when another client has left the room or lost the connection.</summary>
    internal void OnPlayerLeft()
    {
        SurvivorRule.RequestVehicleCount();
        Countdown.ProposeStartIfAllArrived();
        HostDuty.LeaveWhenNotNeeded();
    }
}
