namespace Fenwaith.Game;

/// <summary>
/// Runs the tutorial: an offline battle in which the player learns to drive, aim and fire, one step after the other. Instructions for each
/// step stay on the screen until the step is done.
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
    /// Minimum visible width of a target in metres. Applies to existing targets, and to new ones if there is no position with a better
    /// view.
    /// </summary>
    private const float MinVisibleWidth = 0.2f;

    /// <summary>
    /// Each time the search for a target's position fails, it is repeated at half the distance. It ends once the distance is no greater
    /// than this, in metres.
    /// </summary>
    private const float MinSearchDistance = 40;

    /// <summary>Height in metres from which rockets fall on a target.</summary>
    private const float RocketDropHeight = 60;

    /// <summary>Radius in metres around a drone's centre that contains all of its parts.</summary>
    private const float DroneRadius = 6;

    /// <summary>
    /// Wrecks near the player don't count as obstacles. This is the fraction of the distance to the target in which they are ignored.
    /// </summary>
    private const float IgnoredSightFraction = 0.2f;

    /// <summary>
    /// Maximum reload time of the player's rockets during the tutorial. It is short, so that players who fire before the rockets have
    /// locked on can soon try again.
    /// </summary>
    private const int MaxReloadSeconds = 3;

    /// <summary>Seconds between the end of the last step and the closing message, so that the player sees the last drone explode.</summary>
    private const float EndDelaySeconds = 2;

    public static TutorialManager? Instance => Registry<TutorialManager>.NewestComponent;

    /// <summary>Coins for completing the tutorial.</summary>
    public int bonus { get; set; } = 2000;
    public required IReadOnlyList<TutorialMission> missions { get; init; }
    public required UITutorialManager uiManager { get; init; }

    /// <summary>Where the player's vehicle starts. The vehicle is placed on the ground, whatever the height of this node.</summary>
    public required Node Start { get; init; }

    private int _activeMissionIndex;
    private bool _isTutorialComplete;

    public override void OnCreated()
    {
        foreach (var mission in missions)
        {
            mission.tutorialManager = this;
            mission.Node.Position = DropToGround(mission.Node.Position);
        }
        Begin(PrepareBattle());
    }

    private IEnumerator<Wait> PrepareBattle()
    {
        var start = DropToGround(Start.Position) + Vector3.UnitY;
        var ownVehicle = SpawnVehicle(UserSettings.Instance.SelectedTankId, start, Start.Rotation, isMine: true);
        yield return Wait.ForFrames(2); // wait until the parts of the vehicle have been created
        if (GameManager.Instance is not { } battle) yield break;
        ownVehicle.NickName = UserSettings.Instance.PlayerName;
        battle.StartOfflineGame();
        ownVehicle.ReloadTime = Math.Min(ownVehicle.ReloadTime, MaxReloadSeconds);
        ownVehicle.SetupWeaponParameters(ownVehicle.WeaponId);
        if (GameGuiManager.Instance is { } gui)
        {
            gui.DeActivateScore();
            gui.DeActivateTimeLeft();
            gui.gameHudController.fireBtnCtr?.SetupFireButtons();
        }
        StartMission();
    }

    private static VehicleController SpawnVehicle(int tankId, Vector3 position, Quaternion rotation, bool isMine)
    {
        var template = Library.Find<Template>(TankManager.Instance.GetTank(tankId).TemplatePath)!;
        var vehicle = template.Instantiate(position, rotation).Get<VehicleController>()!;
        vehicle.isMine = isMine;
        vehicle.isTeamA = isMine;
        return vehicle;
    }

    /// <summary>Spawns a stationary drone that turns its side to the player.</summary>
    internal void SpawnTarget(Vector3 position, int hitPoints, Action<VehicleController> onSpawned) =>
        Begin(SpawnTargetRoutine(position, hitPoints, onSpawned));

    private static IEnumerator<Wait> SpawnTargetRoutine(Vector3 position, int hitPoints, Action<VehicleController> onSpawned)
    {
        if (GameManager.Instance is not { } battle || battle.GetMyTankController() == null) yield break;
        var target = SpawnVehicle(TankManager.AlwaysUnlockedTankId, position, GetSidewaysRotation(position), isMine: false);
        yield return Wait.ForFrames(2);
        target.NickName = UiText.Target;
        target.SetupDefaultSettings();
        battle.OnTankJoinedTheGame(target);
        target.MaxHP = target.CurrentHP = hitPoints;
        onSpawned(target);
    }

    /// <summary>
    /// Returns the rotation in which the target's side faces the player, because the side is easier to hit and deflects fewer shells. Also
    /// aligns the target with the slope of the ground, because it doesn't settle by itself.
    /// </summary>
    internal static Quaternion GetSidewaysRotation(Vector3 position)
    {
        if (GameManager.Instance?.GetMyTankController() is not { } ownVehicle) return Quaternion.Identity;
        var slopeRotation = Rotations.FromTo(Vector3.UnitY, Terrain.Active?.NormalAt(position) ?? Vector3.UnitY);
        return slopeRotation * Rotations.LookAlong(Vector3.Cross(Vector3.UnitY, ownVehicle.Node.Position - position), Vector3.UnitY);
    }

    /// <summary>Finds a free position where the player can see and hit a target, straight ahead of them if possible.</summary>
    internal Vector3 FindTargetPosition(float distance)
    {
        if (GameManager.Instance is not { playerCamera: { } camera } battle) return Node.Position;
        if (battle.GetMyTankController() is not { } ownVehicle) return Node.Position;
        var heading = MathF.Atan2(camera.Node.Forward.X, camera.Node.Forward.Z);
        foreach (var visibleWidth in (ReadOnlySpan<float>)[VisibleWidth, MinVisibleWidth])
            for (var degrees = 0; degrees <= 180; degrees += SearchStepDegrees)
                foreach (var fraction in (ReadOnlySpan<float>)[1, 0.8f, 0.6f])
                    foreach (var direction in (ReadOnlySpan<int>)[1, -1])
                    {
                        var (sin, cos) = MathF.SinCos(heading + float.DegreesToRadians(direction * degrees));
                        var position = DropToGround(ownVehicle.Node.Position + fraction * distance * new Vector3(sin, 0, cos));
                        if (IsPositionFree(position, ownVehicle) && IsInReach(position, visibleWidth) && CanRocketsReach(position))
                            return position;
                    }
        // There is no such position, for example because the player is among rocks at the edge of the map. Tries again at half the
        // distance. As a last resort, the target appears at the start position.
        return distance > MinSearchDistance ? FindTargetPosition(distance / 2) : DropToGround(Start.Position);
    }

    internal static bool IsPlayerMoving => GameManager.Instance?.GetMyTankController() is { CurrentSpeed: > 2 };

    /// <summary>
    /// Whether the player could see and hit a drone at this position if they turned towards it. Obstacles between the camera and the
    /// player's own vehicle are ignored.
    /// </summary>
    /// <param name="visibleWidth">Width in metres of the part of the drone that has to be visible.</param>
    internal static bool IsInReach(Vector3 position, float visibleWidth = MinVisibleWidth)
    {
        if (GameManager.Instance?.GetMyTankController() is not { CameraTarget: { } cameraTarget } ownVehicle) return false;
        var gunPosition = ownVehicle.GetJointTurretPosition();
        return ownVehicle.CanPointAt(position + VisibleHeight * Vector3.UnitY)
            && IsVisible(position, gunPosition, visibleWidth)
            && IsVisible(position, cameraTarget.Position, visibleWidth)
            && IsInLineOfFire(position, gunPosition, ownVehicle.RaycastLayers);
    }

    /// <summary>
    /// Whether the player's gun can hit a position. The gun is lower than the scope, so a wreck or a hill right in front of the vehicle may
    /// stop the shells although the player can see the target.
    /// </summary>
    private static bool IsInLineOfFire(Vector3 position, Vector3 gunPosition, int layers)
    {
        var direction = position + Vector3.UnitY - gunPosition;
        return !Rays.Raycast(gunPosition, Vector3.Normalize(direction), MathF.Max(direction.Length() - DroneRadius, 0), layers, out _);
    }

    /// <summary>Whether rockets can hit this position from above.</summary>
    private static bool CanRocketsReach(Vector3 position)
    {
        var startPosition = position + DroneRadius * Vector3.UnitY;
        var layers = GameLayerUtils.GetShellRaycastLayerMask();
        return !Rays.SphereCast(startPosition, VisibleWidth, Vector3.UnitY, RocketDropHeight, layers, out _);
    }

    private static bool IsPositionFree(Vector3 position, VehicleController ownVehicle)
    {
        if (AIManager.Instance?.Pathfinder.IsFree(position) == false) return false;
        if (MathF.Abs(position.Y - DropToGround(ownVehicle.Node.Position).Y) > MaxHeightDifference) return false;
        var sightStart = Vector3.Lerp(ownVehicle.Node.Position, position, IgnoredSightFraction);
        var vehicles = GameManager.Instance!.GetAllTankControllers();
        return vehicles.All(vehicle =>
            vehicle == ownVehicle || GetDistanceFromLine(vehicle.Node.Position, sightStart, position) > MinWreckDistance);
    }

    private static float GetDistanceFromLine(Vector3 point, Vector3 lineStart, Vector3 lineEnd)
    {
        AITracksController.GetClosestPoint(
            new(point.X, point.Z), new(lineStart.X, lineStart.Z), new(lineEnd.X, lineEnd.Z), out var closestPoint, out _);
        return Vector2.Distance(new(point.X, point.Z), closestPoint);
    }

    private static bool IsVisible(Vector3 position, Vector3 cameraPosition, float visibleWidth)
    {
        var direction = position + VisibleHeight * Vector3.UnitY - cameraPosition;
        var layers = 1 << GameLayerUtils.GetDefaultLayer() | 1 << GameLayerUtils.GetTreeColliderLayer();
        return !Rays.SphereCast(cameraPosition, visibleWidth / 2, Vector3.Normalize(direction), direction.Length(), layers, out _);
    }

    private static Vector3 DropToGround(Vector3 position) => position with { Y = Terrain.Active?.HeightAt(position) ?? position.Y };

    public override void OnFrame()
    {
        if (_isTutorialComplete || missions[_activeMissionIndex] is not { stateMission: TutorialMissionState.Active } mission) return;
        mission.UpdateMission();
        if (Scenes.MainCamera is not { } camera || GameManager.Instance?.GetMyTankController() is not { } ownVehicle) return;
        // Refills the rockets, because some steps of the tutorial need them.
        if (ownVehicle.GetSecondaryWeapon() is { Capacity: 0 }) ownVehicle.SetupWeaponParameters(ownVehicle.WeaponId);
        uiManager.ShowDirection(mission.Node.Position - ownVehicle.Node.Position, camera);
    }

    private void StartMission()
    {
        uiManager.ShowStep(_activeMissionIndex + 1, missions.Count);
        missions[_activeMissionIndex].StartMission();
    }

    public void SetMissionText(string text) => uiManager.setMissionTextText(text);

    public void MissionIsComplete()
    {
        if (_activeMissionIndex + 1 == missions.Count)
        {
            TutorialEnded();
            return;
        }
        _activeMissionIndex++;
        StartMission();
    }

    private void TutorialEnded()
    {
        if (_isTutorialComplete) return;
        _isTutorialComplete = true;
        UserManager.Instance.AddCoinsForTutorial(bonus);
        uiManager.Node.IsOn = false;
        RunAfter(EndDelaySeconds, WindowManager.ShowWindowTutorialEnd);
    }

    public static void OnClickEndTutorial() => AppManager.LoadMenuScene();
}
