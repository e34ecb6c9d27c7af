namespace Fenwaith.Game;

/// <summary>
/// The training: an offline battle in which the player drives to places and destroys drones, one after the other. Each step has a text that
/// explains it and stays until the step is done.
/// </summary>
public sealed class TutorialManager : Component, IRegistered
{
    public const string TemplatePath = "Tutorial/TutorialManager";

    private const int SearchStepDegrees = 10;

    /// <summary>
    /// Conditions for a target's position, in metres: largest height difference to the player, smallest distance of wrecks from the target
    /// and the line of sight, and height and width of the part that has to be visible.
    /// </summary>
    private const float MaxHeightDifference = 6, MinWreckDistance = 7, VisibleHeight = 1.5f, VisibleWidth = 2;

    /// <summary>Width in metres that has to be visible if there is no better position, or if the drone is already there.</summary>
    private const float MinVisibleWidth = 0.2f;

    /// <summary>Distance in metres above which an unsuccessful search for a place is repeated at half the distance.</summary>
    private const float MinSearchMetres = 40;

    /// <summary>Height in metres from which rockets come down on a target.</summary>
    private const float RocketDropHeight = 60;

    /// <summary>Distance in metres from a drone's centre at which no part of it is in the way any more.</summary>
    private const float DroneRadius = 6;

    /// <summary>
    /// Fraction of the line of sight, starting at the player, in which wrecks are ignored. A wreck next to the player hides nothing.
    /// </summary>
    private const float IgnoredSightShare = 0.2f;

    /// <summary>
    /// Longest reload time of the player's rockets. It is short, so that players who fire before the rockets have locked on can soon try
    /// again.
    /// </summary>
    private const int MaxReloadSeconds = 3;

    /// <summary>Delay before the training ends, so that the player sees the last drone explode.</summary>
    private const float SecondsToEnd = 2;

    public static TutorialManager? Instance => Registry<TutorialManager>.Newest;

    /// <summary>Coins for completing the training.</summary>
    public int bonus { get; set; } = 2000;
    public required IReadOnlyList<TutorialMission> missions { get; init; }
    public required UITutorialManager uiManager { get; init; }

    /// <summary>Where the player starts. The height is that of the ground.</summary>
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
        var own = Spawn(UserSettings.Instance.SelectedTankId, DropToGround(Start.Position) + Vector3.UnitY, Start.Rotation, isMine: true);
        yield return Wait.Frames(2); // until the vehicle's parts have been created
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

    /// <summary>Spawns a drone that stands still, with its side towards the player.</summary>
    internal void SpawnTarget(Vector3 place, int hitPoints, Action<VehicleController> isHere) => Begin(SpawnTargetRoutine(place, hitPoints, isHere));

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
    /// Rotation that turns the target's side to the player, because the side is easier to hit and deflects fewer shells. Also aligns the
    /// target with the slope, because it doesn't settle by itself.
    /// </summary>
    internal static Quaternion GetSidewaysRotation(Vector3 place)
    {
        if (GameManager.Instance?.GetMyTankController() is not { } own) return Quaternion.Identity;
        var slope = Rotations.Between(Vector3.UnitY, Terrain.Active?.NormalAt(place) ?? Vector3.UnitY);
        return slope * Rotations.LookAlong(Vector3.Cross(Vector3.UnitY, own.Node.Position - place), Vector3.UnitY);
    }

    /// <summary>Finds free ground that the player can see and hit from their position, straight ahead if possible.</summary>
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
                        if (IsFree(place, own) && IsInReach(place, width) && CanRocketsReach(place)) return place;
                    }
        // The player is among rocks at the edge of the map. Tries again at half the distance, and finally leads them back to the start.
        return metres > MinSearchMetres ? FindInReach(metres / 2) : DropToGround(Start.Position);
    }

    internal static bool IsPlayerMoving => GameManager.Instance?.GetMyTankController() is { CurrentSpeed: > 2 };

    /// <summary>
    /// Whether the player could see and hit a drone there, wherever they are looking now. Objects between the camera and the player's
    /// vehicle don't count.
    /// </summary>
    /// <param name="width">Width in metres that nothing may cover.</param>
    internal static bool IsInReach(Vector3 place, float width = MinVisibleWidth)
    {
        if (GameManager.Instance?.GetMyTankController() is not { CameraTarget: { } eye } own) return false;
        var gun = own.GetJointTurretPosition();
        return own.CanPointAt(place + VisibleHeight * Vector3.UnitY)
            && IsVisible(place, gun, width) && IsVisible(place, eye.Position, width) && IsInLineOfFire(place, gun, own.RaycastLayers);
    }

    /// <summary>
    /// Whether the gun can hit the place. The scope looks over a wreck or a rise right in front of the player, but the gun fires into it.
    /// </summary>
    private static bool IsInLineOfFire(Vector3 place, Vector3 gun, int layers)
    {
        var way = place + Vector3.UnitY - gun;
        return !Rays.Raycast(gun, Vector3.Normalize(way), MathF.Max(way.Length() - DroneRadius, 0), layers, out _);
    }

    /// <summary>Whether rockets can come down on the place.</summary>
    private static bool CanRocketsReach(Vector3 place)
    {
        var top = place + DroneRadius * Vector3.UnitY;
        return !Rays.SphereCast(top, VisibleWidth, Vector3.UnitY, RocketDropHeight, GameLayerUtils.GetShellRaycastLayerMask(), out _);
    }

    private static bool IsFree(Vector3 place, VehicleController own)
    {
        if (AIManager.Instance?.Pathfinder.IsFree(place) == false) return false;
        if (MathF.Abs(place.Y - DropToGround(own.Node.Position).Y) > MaxHeightDifference) return false;
        var from = Vector3.Lerp(own.Node.Position, place, IgnoredSightShare);
        var vehicles = GameManager.Instance!.GetAllTankControllers();
        return vehicles.All(other => other == own || DistanceFromLine(other.Node.Position, from, place) > MinWreckDistance);
    }

    private static float DistanceFromLine(Vector3 point, Vector3 from, Vector3 to)
    {
        AITracksController.GetClosestPoint(new(point.X, point.Z), new(from.X, from.Z), new(to.X, to.Z), out var nearest, out _);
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
        if (own.GetSecondaryWeapon() is { Capacity: 0 }) own.SetupWeaponParameters(own.WeaponId); // refills the rockets, which the training needs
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
