namespace Fenwaith.Game;

/// <summary>
/// The brain of a bot. Ten times a second, it looks for enemies and updates what the bot is doing. Every few seconds, it decides what to do
/// next: one of the <see cref="BotRules"/> chooses actions, such as taking cover. While no enemy is in sight, a long-term goal can decide
/// instead, such as guarding a flag. Both start commands, which last for a while, such as driving to a place.
/// </summary>
public sealed partial class AIController : Component
{
    private const double ScanIntervalSeconds = 0.1;
    private const int ScanSlotCount = 6; // time slots for the bots' scans, which never run all at once
    private const float DecisionSeconds = 3; // average time between two decisions, which varies at random by up to 50 %

    private readonly BotActions _actions;
    private readonly RuleChoice _rules;
    private double _nextScanTime, _nextDecisionTime;
    private GameManager? _battle;
    private CtfManager? _flagsAndBases;

    public AIController()
    {
        Vision = new(this);
        Mission = new(this);
        Pursuit = new(this);
        Situation = new(this);
        Trips = new(this);
        Driver = new(this);
        Commands = new(this);
        _actions = new(this);
        _rules = new(Situation);
    }

    /// <summary>The bot's vehicle. Null until the bot is started.</summary>
    public VehicleController? Vehicle { get; private set; }
    public AITracksController? VehicleControls { get; private set; }

    /// <summary>Selects one of the <see cref="AIManager.NamedSettings"/>.</summary>
    public string SettingsName { get; set; } = AISettings.DefaultName;
    public AISettings Settings { get; private set; } = new();

    /// <summary>The bot's own skill level. If null, the bot has the skill level of its team.</summary>
    public BotLeague? League { get; set; }

    public Vector3 AimPoint { get; set; } // the point in the world to which the bot turns its gun

    /// <summary>The rule that the bot followed in its last decision. Null if its long-term goal decided instead.</summary>
    public BotRule? LastRule { get; private set; }

    internal bool IsStarted { get; private set; }

    /// <summary>What all bots of the battle share. Null on a map without bots.</summary>
    internal AIManager? Manager => field ??= AIManager.Instance;

    internal BotVision Vision { get; } // finds the enemy that the bot fights
    internal BotMission Mission { get; } // makes the bot capture and defend flags and bases
    internal BotPursuit Pursuit { get; } // pursues the long-term goal
    internal BotSituation Situation { get; } // tells the rules what is going on
    internal BotTrips Trips { get; } // chooses destinations
    internal BotDriver Driver { get; } // drives there
    internal BotCommands Commands { get; } // has the commands that the bot is carrying out

    /// <summary>The vehicles near the bot, of both teams. <see cref="AIManager"/> updates the list of one bot per frame.</summary>
    internal List<VehicleController> NearbyVehicles { get; } = [];

    /// <summary>The flag or base of the bot's own team. Null on maps without flags and bases.</summary>
    public CtfPortal? OwnFlagOrBase => Vehicle is { } vehicle ? _flagsAndBases?.GetPortal(vehicle.Owner.IsTeamA) : null;
    public CtfPortal? EnemyFlagOrBase =>
        Vehicle is { } vehicle ? _flagsAndBases?.GetPortal(!vehicle.Owner.IsTeamA) : null;

    public void StartBot()
    {
        _battle = GameManager.Instance;
        _flagsAndBases = CtfManager.Instance;
        Vehicle = Node.Get<VehicleController>();
        VehicleControls = Node.Get<AITracksController>();
        if (Vehicle == null) return;

        Settings = Manager?.GetSettings(SettingsName) ?? Settings;
        Vehicle.Aiming.Bot.IsInControl = true;
        Vehicle.Aiming.Bot.IsFollowingTarget = true;
        IsStarted = true;

        Situation.HasJustStarted = true;
        _nextScanTime = Clock.Now + ChooseSecondsToFirstScan();
        Driver.Start(Vehicle);
        RequestDecision();
    }

    /// <summary>Chooses a random time slot. Half a slot less keeps rounding errors from delaying the scan until the next frame.</summary>
    private static double ChooseSecondsToFirstScan()
    {
        var slot = Dice.NextInteger(0, ScanSlotCount) - 0.5;
        return ScanIntervalSeconds * slot / ScanSlotCount;
    }

    public void StopBot()
    {
        Commands.FinishAll();
        IsStarted = false;
        VehicleControls?.IsStopped = true;
    }

    public override void OnFrame()
    {
        if (!IsStarted || Vehicle is not { } vehicle) return;
        if (vehicle.IsDestroyed || _battle is not { IsGameOver: false })
        {
            StopBot();
            return;
        }
        vehicle.Aiming.Bot.Target = AimPoint;

        if (Clock.Now < _nextScanTime) return;
        _nextScanTime = Clock.GetNextDueTime(_nextScanTime, ScanIntervalSeconds);
        Vision.Scan();
        Mission.Update(vehicle);
        Pursuit.Update();
        if (VehicleControls != null) Driver.Update(vehicle, VehicleControls);
        if (Clock.Now >= _nextDecisionTime) Decide(vehicle);
    }

    private void Decide(VehicleController vehicle)
    {
        // Before the actions, because they may choose another time.
        DecideAfter(DecisionSeconds * Dice.NextFloat(0.5f, 1.5f));
        var isFollowingGoal = Pursuit.Goal != null && Vision.Target == null;
        if (isFollowingGoal) LastRule = null;
        else FollowBestRule(vehicle);
        Situation.HasJustStarted = false;
    }

    private void FollowBestRule(VehicleController vehicle)
    {
        Situation.Update(vehicle);
        LastRule = _rules.Choose();
        foreach (var action in LastRule?.Actions ?? []) Perform(action);
    }

    internal void Perform(AIAction action) => _actions.Perform(action);

    /// <summary>Makes the bot decide again at once, because something important has changed.</summary>
    internal void RequestDecision() => _nextDecisionTime = Clock.Now;

    internal void DecideAfter(float seconds) => _nextDecisionTime = Clock.Now + seconds;

    /// <summary>Returns one of the bot's abilities. Skill levels between two leagues have a value between those of the leagues.</summary>
    public float GetAbility(ParameterType type)
    {
        var skill = GetSkill();
        var lowerLeagueValue = ExpertSystem.GetAbility(type, (BotLeague)MathF.Floor(skill));
        var higherLeagueValue = ExpertSystem.GetAbility(type, (BotLeague)MathF.Ceiling(skill));
        return float.Lerp(lowerLeagueValue, higherLeagueValue, skill % 1);
    }

    private float GetSkill()
    {
        if (League is { } ownLeague) return (float)ownLeague;
        return Manager?.Handicap.GetBotSkill(isTeamA: Vehicle?.Owner.IsTeamA == true) ?? (float)BotLeague.League1;
    }

    public bool IsEnemy(VehicleController vehicle) => Vehicle != null && vehicle.Owner.IsTeamA != Vehicle.Owner.IsTeamA;

    /// <summary>Finds the vehicle to which a node belongs. Null if it's something else.</summary>
    internal VehicleController? FindVehicle(Node part) => _battle?.Vehicles.FindByPart(part);

    /// <summary>Whether the enemy carries the flag of the bot's team, or is capturing its flag or base. Bots always notice this.</summary>
    internal bool ThreatensFlagOrBase(VehicleController enemy) =>
        OwnFlagOrBase is { } ownFlagOrBase && (ownFlagOrBase.IsCarriedBy(enemy) || ownFlagOrBase.CanBeCapturedBy(enemy));

    /// <summary>How much the bot goes easy on an enemy, from 0 to 1. Never on one who could end the battle with a flag or base.</summary>
    public float GetLeniency(VehicleController enemy) =>
        ThreatensFlagOrBase(enemy) ? 0 : Manager?.BeginnerHelp.GetLeniency(enemy) ?? 0;

    /// <summary>Horizontal distance to another vehicle in metres.</summary>
    public float DistanceTo(VehicleController vehicle) =>
        Vector2.Distance(Horizontal.Get(vehicle.Node.Position), Horizontal.Get(Node.Position));

    /// <summary>Called when a rocket has been fired at the bot. The bot may raise its shield.</summary>
    public void OnRocketFired()
    {
        if (Vehicle is not { EnergyShield.IsReady: true } vehicle) return;
        if (Dice.NextFloat(0, 1) < GetAbility(ParameterType.ShieldChance)) vehicle.EnergyShield.RaiseIfReloaded();
    }

    /// <summary>Discards the bot's path after a teleport, and makes the bot decide where to go next.</summary>
    public void AbandonPath()
    {
        VehicleControls?.FollowNewPath([]);
        RequestDecision();
    }
}
