namespace Fenwaith.Game;

// Older names of members, and shortcuts to parts of a class. New code uses the members behind them.

public partial class AICommand_Follow
{
    public bool TargetTooClose => IsTargetTooClose;
}

public partial class AICommand_Move
{
    public Vector3 TargetPos => Destination;
}

public partial class AIController
{
    /// <summary>Deviation of the next shot in metres, which is decided at random for each shot.</summary>
    public float ScatteringOfShotting => Vision.Accuracy.DecideToHit() ? 0 : 15;
    public AIGoal? goal => Pursuit.Goal;
    public AIState? ActiveState => Pursuit.ActiveState;
    public void SetGoal(AIGoal? goal) => Pursuit.SetGoal(goal);
    public void GoToState<T>() where T : AIState, new() => Pursuit.GoToState<T>();
    public VehicleController? VisibleTank => Vision.Target;
    public Vector3 pathTo => Driver.Destination;
    public bool IsSituationTrue(AISituation situation) => Situation.Is(situation);
    public void SetCommand(AIAction action) => _actions.Perform(action);
    public void DoCommand(AICommand command) => Commands.Begin(command);
    public T? GetActiveCommand<T>() where T : AICommand => Commands.Find<T>();
    public void HitMe(VehicleController shooter) => Vision.OnHit(shooter);
    public bool CheckVisibility(VehicleController enemyVehicle, out Vector3 visiblePoint) =>
        new LineOfSight(this).CanSeeRandomPoint(enemyVehicle, out visiblePoint);
    public void AddProximity(VehicleController vehicle) => NearbyVehicles.Add(vehicle);
    public void ClearProximity() => NearbyVehicles.Clear();
    public bool InProximity(VehicleController vehicle) => NearbyVehicles.Contains(vehicle);
    public int GetProximityCount() => NearbyVehicles.Count;
    public VehicleController GetProximity(int index) => NearbyVehicles[index];
    public VehicleController? tankController => Vehicle;
    public AITracksController? trackController => VehicleControls;
    public string settingsName { get => SettingsName; set => SettingsName = value; }
    public AISettings settings => Settings;
    public Vector3 lookAtPosition { get => AimPoint; set => AimPoint = value; }
    public void StartPlayer() => StartBot();
    public void StopPlayer() => StopBot();
    public void RocketFireToMe() => OnRocketFired();
    public void SetAITrackController() => VehicleControls = Node.Get<AITracksController>();
}

public partial class AIDynamicAstarObstacle
{
    public Collider col => Collider;
    public BoundingBox prevBounds => Bounds;
}

public partial class AIManager
{
    public BotLeague League { get => Handicap.League; set => Handicap.League = value; }
    public Vector3 ResolveRandomCheckPointPosition(AIController bot) => _destinations.FindCheckpoint(bot);
    public Vector3 FindNewTargetPos(AIController bot) => _destinations.FindEnemyPosition(bot);
    public static bool IsAnyLiveTankNearby(AIController bot) => bot.NearbyVehicles.Count > 0;
    /// <summary>Switches the bot's goal: a guard starts to attack, and any other bot becomes a guard.</summary>
    public static void AssignNewGoal(AIController bot) =>
        bot.Pursuit.SetGoal(bot.Pursuit.Goal is AIGoal_Guard ? new AIGoal_Attack() : new AIGoal_Guard());
    public static Vector2 ToVector2(Vector3 point) => Horizontal.Get(point);
    public static Vector3 GenerateRandomPositionAround(Vector3 centrePosition, float minDistance, float maxDistance) =>
        Horizontal.ChoosePointAround(centrePosition, minDistance, maxDistance);
    public static bool PointInTank(Vector2 point, VehicleController vehicle, Vector2 extent) =>
        VehicleOutline.Contains(point, vehicle, extent);
    public static bool LineLineIntersection(Vector2 start, Vector2 end, Vector2 otherStart, Vector2 otherEnd, out float hitDistance) =>
        VehicleOutline.DoLinesCross(start, end, otherStart, otherEnd, out hitDistance);
    public static bool LineTankIntersection(Vector2 start, Vector2 end, VehicleController vehicle, Vector2 extent, out Vector2 hitPoint) =>
        VehicleOutline.Blocks(start, end, vehicle, extent, out hitPoint);
    public void AddAIController(VehicleController tankController, AIController controller) => AddBot(controller);
    public void StartPlayers() => StartBots();
    public ImmutableArray<AISettings> settings => NamedSettings;
    public void RefreshTankList(List<VehicleController> tankControllers) => SetVehicles(tankControllers);
}

public abstract partial class AIState
{
    public AIController controller => Bot;
}

public partial class AITracksController
{
    public List<Vector3> path => Path.Points;
    public bool HasReachedPathTarget => Path.IsFinished;
    public void ClearPath() => Path.Points.Clear();
    public bool GetPathTarget(Vector2 currentPosition, out Vector2 targetPoint, out Vector2 targetDirection)
    {
        var hasTarget = Path.TryAdvance(currentPosition, out targetPoint);
        targetDirection = hasTarget ? new PathSegment(Horizontal.Get(path[0]), Horizontal.Get(path[1])).Direction : default;
        return hasTarget;
    }
    /// <returns>-1 if the position is before the start of the segment, 0 if it is beside the segment, 1 if it is at the end or past it.</returns>
    public static int GetClosestPoint(Vector2 pos, Vector2 segPoint1, Vector2 segPoint2, out Vector2 outPoint, out Vector2 outDir)
    {
        var segment = new PathSegment(segPoint1, segPoint2);
        (outPoint, outDir) = (segment.GetClosestPoint(pos), segment.Direction);
        if (segment.IsPassedAt(pos)) return 1;
        return outPoint == segPoint1 ? -1 : 0;
    }
    public bool Stop { get => IsStopped; set => IsStopped = value; }
    public bool MoveBack { get => Manoeuvre == Manoeuvre.Reverse; set => Manoeuvre = value ? Manoeuvre.Reverse : Manoeuvre.None; }
    public bool RotateLeft { get => Manoeuvre == Manoeuvre.TurnLeft; set => Manoeuvre = value ? Manoeuvre.TurnLeft : Manoeuvre.None; }
    public bool RotateRight { get => Manoeuvre == Manoeuvre.TurnRight; set => Manoeuvre = value ? Manoeuvre.TurnRight : Manoeuvre.None; }
}

public static partial class ExpertSystem
{
    public static BotRule? GetAction(AIController bot) => new RuleChoice(bot.Situation).Choose();
    public static float GetParameters(ParameterType type, BotLeague league) => GetAbility(type, league);
}

public partial class LobbyAIManageruUI
{
    public Label nickLabel => Display.NickLabel;
    public Label tankLabel => Display.VehicleLabel;
    public Label gameStatsLabel => Display.BattleCountLabel;
    public Label nextAIs => Display.BotNamesLabel;
    public LobbyPanel lobbyPanel => Display.StatusPanel;
}

public partial class MenuAiManager
{
    private static BotHostSettings Host => BotHostSettings.Current;
    public static bool IsActiveAI { get => Host.IsActive; set => Host.IsActive = value; }
    public static int SelectedTankId { get => Host.SelectedTankId; set => Host.SelectedTankId = value; }
    public static int SelectedWeaponId => Tanks.Get(SelectedTankId).DefaultPrimaryWeapon;
    public static bool IsOnlyOneTankSelected { get => Host.BotsDriveSelectedVehicle; set => Host.BotsDriveSelectedVehicle = value; }
    public static string PlayerName { get => Host.PlayerName; set => Host.PlayerName = value; }
    public static int GamesPlayed { get => Host.GamesPlayed; set => Host.GamesPlayed = value; }
    public Label tankNameLabel => VehicleNameLabel;
    public TextEntry inputTankId => VehicleIdEntry;
    public void OnSelectRegionValueChanged(int step) => ChangeRegion(step);
    public void OnToggleAudio(bool isOn) => SetAudio(isOn);
    public void OnSelectTankValueChanged(int step) => ChangeVehicle(step);
    public void OnSelectOnlyOneTankValueChanged(bool isOn) => SetSameVehicle(isOn);
    public void OnTankIdChange() => OnVehicleIdEntered();
    public void OnInputNickEdited(string nick) => SetNick(nick);
    public void OnClickPlayButton() => StartHosting();
}
