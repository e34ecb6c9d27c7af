namespace Fenwaith.Game;

/// <summary>
/// Runs the training: an offline battle in which the player learns to drive, aim and fire, one step after the other. Each step has a text
/// that explains it and remains on the screen until the step is done.
/// </summary>
public sealed class TutorialManager : Component, IRegistered
{
    public const string TemplatePath = "Tutorial/TutorialManager";

    private const int SearchStepDegrees = 10;

    /// <summary>Maximum height difference between the player and a target, in metres.</summary>
    private const float MaxHeightDifference = 6;

    /// <summary>Minimum distance in metres between a wreck and the player's line of sight to a target.</summary>
    private const float MinWreckDistance = 7;

    /// <summary>Height above the ground, in metres, at which the player has to be able to see a target.</summary>
    private const float VisibleHeight = 1.5f;

    /// <summary>Width in metres of the part of a target that the player has to be able to see.</summary>
    private const float VisibleWidth = 2;

    /// <summary>
    /// Width in metres that has to be visible if the search finds no better position for a target, or if the target is already there.
    /// </summary>
    private const float MinVisibleWidth = 0.2f;

    /// <summary>
    /// If no position for a target is found at a distance greater than this, the search is repeated at half the distance. In metres.
    /// </summary>
    private const float MinSearchMetres = 40;

    /// <summary>Height in metres from which rockets fall on a target.</summary>
    private const float RocketDropHeight = 60;

    /// <summary>Radius in metres around a drone's centre that contains all of its parts.</summary>
    private const float DroneRadius = 6;

    /// <summary>
    /// Fraction of the line of sight, starting at the player, in which wrecks are ignored. A wreck next to the player hides nothing.
    /// </summary>
    private const float IgnoredSightShare = 0.2f;

    /// <summary>
    /// Maximum reload time of the player's rockets during the training. It is short, so that players who fire before the rockets have
    /// locked on can soon try again.
    /// </summary>
    private const int MaxReloadSeconds = 3;

    /// <summary>Seconds between the end of the last step and the closing message, so that the player sees the last drone explode.</summary>
    private const float SecondsToEnd = 2;

    public static TutorialManager? Instance => Registry<TutorialManager>.Newest;

    /// <summary>Coins for completing the training.</summary>
    public int bonus { get; set; } = 2000;
    public required IReadOnlyList<TutorialMission> missions { get; init; }
    public required UITutorialManager uiManager { get; init; }

    /// <summary>Where the player's vehicle starts. The vehicle is placed on the ground, whatever the height of this node.</summary>
    public required Node Start { get; init; }

    private int _activeMission;
    private bool _tutorialComplete;

    public override void Created()
    {
        foreach (var mission in missions)
        {
            mission.tutorialManager = this;
            mission.Node.Position = DropToGround(mission.Node.Position);
        }
        Begin(Prepare());
    }

    private IEnumerator<Wait> Prepare()
    {
        var start = DropToGround(Start.Position) + Vector3.UnitY;
        var own = Spawn(UserSettings.Instance.SelectedTankId, start, Start.Rotation, isMine: true);
        yield return Wait.Frames(2); // wait until the parts of the vehicle have been created
        if (GameManager.Instance is not { } battle) yield break;
        own.NickName = UserSettings.Instance.PlayerName;
        battle.StartOfflineGame();
        own.ReloadTime = Math.Min(own.ReloadTime, MaxReloadSeconds);
        own.SetupWeaponParameters(own.WeaponId);
        if (GameGuiManager.Instance is { } gui)
        {
            gui.DeActivateScore();
            gui.DeActivateTimeLeft();
            gui.gameHudController.fireBtnCtr?.SetupFireButtons();
        }
        StartMission();
    }

    private static VehicleController Spawn(int tankId, Vector3 at, Quaternion turn, bool isMine)
    {
        var template = Library.Find<Template>(TankManager.Instance.GetTank(tankId).TemplatePath)!;
        var vehicle = template.Instantiate(at, turn).Get<VehicleController>()!;
        vehicle.isMine = isMine;
        vehicle.isTeamA = isMine;
        return vehicle;
    }

    /// <summary>Spawns a stationary drone that turns its side to the player.</summary>
    internal void SpawnTarget(Vector3 place, int hitPoints, Action<VehicleController> isHere) =>
        Begin(SpawnTargetRoutine(place, hitPoints, isHere));

    private static IEnumerator<Wait> SpawnTargetRoutine(Vector3 place, int hitPoints, Action<VehicleController> isHere)
    {
        if (GameManager.Instance is not { } battle || battle.GetMyTankController() == null) yield break;
        var target = Spawn(TankManager.AlwaysUnlockedTankId, place, GetSidewaysRotation(place), isMine: false);
        yield return Wait.Frames(2);
        target.NickName = Words.Target;
        target.SetupOwnSettings();
        battle.OnTankJoinedTheGame(target);
        target.MaxHP = target.CurrentHP = hitPoints;
        isHere(target);
    }

    /// <summary>
    /// Returns the rotation in which the target's side faces the player, because the side is easier to hit and deflects fewer shells. Also
    /// aligns the target with the slope of the ground, because it doesn't settle by itself.
    /// </summary>
    internal static Quaternion GetSidewaysRotation(Vector3 place)
    {
        if (GameManager.Instance?.GetMyTankController() is not { } own) return Quaternion.Identity;
        var slope = Rotations.Between(Vector3.UnitY, Terrain.Active?.NormalAt(place) ?? Vector3.UnitY);
        return slope * Rotations.LookAlong(Vector3.Cross(Vector3.UnitY, own.Node.Position - place), Vector3.UnitY);
    }

    /// <summary>Finds a free position where the player can see and hit a target, straight ahead of them if possible.</summary>
    internal Vector3 FindInReach(float metres)
    {
        if (GameManager.Instance is not { playerCamera: { } view } battle) return Node.Position;
        if (battle.GetMyTankController() is not { } own) return Node.Position;
        var heading = MathF.Atan2(view.Node.Forward.X, view.Node.Forward.Z);
        foreach (var width in (ReadOnlySpan<float>)[VisibleWidth, MinVisibleWidth])
            for (var turn = 0; turn <= 180; turn += SearchStepDegrees)
                foreach (var share in (ReadOnlySpan<float>)[1, 0.8f, 0.6f])
                    foreach (var side in (ReadOnlySpan<int>)[1, -1])
                    {
                        var (sine, cosine) = MathF.SinCos(heading + float.DegreesToRadians(side * turn));
                        var place = DropToGround(own.Node.Position + share * metres * new Vector3(sine, 0, cosine));
                        if (IsFree(place, own) && IsInReach(place, width) && CanRocketsReach(place))
                            return place;
                    }
        // There is no such position, for example because the player is among rocks at the edge of the map. Tries again at half the
        // distance, and finally leads the player back to the start.
        return metres > MinSearchMetres ? FindInReach(metres / 2) : DropToGround(Start.Position);
    }

    internal static bool IsPlayerMoving => GameManager.Instance?.GetMyTankController() is { CurrentSpeed: > 2 };

    /// <summary>
    /// Whether the player could see and hit a drone at this position if they turned towards it. Obstacles between the camera and the
    /// player's own vehicle are ignored.
    /// </summary>
    /// <param name="width">Width in metres of the part of the drone that has to be visible.</param>
    internal static bool IsInReach(Vector3 place, float width = MinVisibleWidth)
    {
        if (GameManager.Instance?.GetMyTankController() is not { CameraTarget: { } eye } own) return false;
        var gun = own.GetJointTurretPosition();
        return own.CanPointAt(place + VisibleHeight * Vector3.UnitY)
            && IsVisible(place, gun, width)
            && IsVisible(place, eye.Position, width)
            && IsInLineOfFire(place, gun, own.RaycastLayers);
    }

    /// <summary>
    /// Whether the player's gun can hit a position. The gun is lower than the scope, so a wreck or a hill right in front of the vehicle may
    /// stop the shells although the player can see the target.
    /// </summary>
    private static bool IsInLineOfFire(Vector3 place, Vector3 gun, int layers)
    {
        var way = place + Vector3.UnitY - gun;
        return !Rays.Raycast(gun, Vector3.Normalize(way), MathF.Max(way.Length() - DroneRadius, 0), layers, out _);
    }

    /// <summary>Whether rockets can hit this position from above.</summary>
    private static bool CanRocketsReach(Vector3 place)
    {
        var top = place + DroneRadius * Vector3.UnitY;
        var layers = GameLayerUtils.GetShellRaycastLayerMask();
        return !Rays.SphereCast(top, VisibleWidth, Vector3.UnitY, RocketDropHeight, layers, out _);
    }

    private static bool IsFree(Vector3 place, VehicleController own)
    {
        if (AIManager.Instance?.Pathfinder.IsFree(place) == false) return false;
        if (MathF.Abs(place.Y - DropToGround(own.Node.Position).Y) > MaxHeightDifference) return false;
        var from = Vector3.Lerp(own.Node.Position, place, IgnoredSightShare);
        var vehicles = GameManager.Instance!.GetAllTankControllers();
        return vehicles.All(other =>
            other == own || DistanceFromLine(other.Node.Position, from, place) > MinWreckDistance);
    }

    private static float DistanceFromLine(Vector3 point, Vector3 from, Vector3 to)
    {
        AITracksController.GetClosestPoint(
            new(point.X, point.Z), new(from.X, from.Z), new(to.X, to.Z), out var nearest, out _);
        return Vector2.Distance(new(point.X, point.Z), nearest);
    }

    private static bool IsVisible(Vector3 place, Vector3 eye, float width)
    {
        var look = place + VisibleHeight * Vector3.UnitY - eye;
        var layers = 1 << GameLayerUtils.GetDefaultLayer() | 1 << GameLayerUtils.GetTreeColliderLayer();
        return !Rays.SphereCast(eye, width / 2, Vector3.Normalize(look), look.Length(), layers, out _);
    }

    private static Vector3 DropToGround(Vector3 place) => place with { Y = Terrain.Active?.HeightAt(place) ?? place.Y };

    public override void Frame()
    {
        if (_tutorialComplete || missions[_activeMission] is not { stateMission: TutorialMissionState.Active } mission) return;
        mission.UpdateMission();
        if (Scenes.MainCamera is not { } view || GameManager.Instance?.GetMyTankController() is not { } own) return;
        // Refills the rockets, because some steps of the training need them.
        if (own.GetSecondaryWeapon() is { Capacity: 0 }) own.SetupWeaponParameters(own.WeaponId);
        uiManager.ShowDirection(mission.Node.Position - own.Node.Position, view);
    }

    private void StartMission()
    {
        uiManager.ShowStep(_activeMission + 1, missions.Count);
        missions[_activeMission].StartMission();
    }

    public void SetMissionText(string text) => uiManager.setMissionTextText(text);

    public void MissionIsComplete()
    {
        if (_activeMission + 1 == missions.Count)
        {
            TutorialEnded();
            return;
        }
        _activeMission++;
        StartMission();
    }

    private void TutorialEnded()
    {
        if (_tutorialComplete) return;
        _tutorialComplete = true;
        UserManager.Instance.AddCoinsForTutorial(bonus);
        uiManager.Node.IsOn = false;
        After(SecondsToEnd, WindowManager.ShowWindowTutorialEnd);
    }

    public static void OnClickEndTutorial() => AppManager.LoadMenuScene();
}
