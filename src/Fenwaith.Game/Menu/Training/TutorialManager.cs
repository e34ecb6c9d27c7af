namespace Fenwaith.Game;

/// <summary>
/// Teaches how to fight, in a battle without others: places to go to and drones to destroy, one after the other, each with a text that says
/// how. It stays until that is done.
/// </summary>
public sealed class TutorialManager : Component, IKnown
{
    public const string TemplatePath = "Tutorial/TutorialManager";

    private const int DegreesAside = 10;

    /// <summary>Metres, for the search for a place. Wrecks keep so far from it and from the way on which the player looks there.</summary>
    private const float MostClimb = 6, FromWrecks = 7, SeenHeight = 1.5f, SeenWidth = 2;

    /// <summary>Metres of a place that have to be free for who stands at a wall, and for a drone that has come already.</summary>
    private const float LeastWidth = 0.2f;

    /// <summary>Metres within which nothing nearer is looked for.</summary>
    private const float NearEnough = 40;

    /// <summary>Metres above a place from which rockets come down on it.</summary>
    private const float RocketsHeight = 60;

    /// <summary>Metres from a drone's middle at which nothing of it stands any more.</summary>
    private const float BeforeDrone = 6;

    /// <summary>The share of that way on which a wreck beside the player hides nothing.</summary>
    private const float BeforePlayer = 0.2f;

    /// <summary>For the player's rockets: whoever fires them before they lock on soon tries again.</summary>
    private const int SecondsToLoad = 3;

    /// <summary>Until the last drone has been seen to explode.</summary>
    private const float SecondsToEnd = 2;

    public static TutorialManager? Instance => Known<TutorialManager>.One;

    /// <summary>Coins for whoever stays to the end.</summary>
    public int bonus { get; set; } = 2000;
    public required IReadOnlyList<TutorialMission> missions { get; init; }
    public required UITutorialManager uiManager { get; init; }

    /// <summary>Where the player begins, on the ground below.</summary>
    public required Node StartsAt { get; init; }

    private int _activeMission;
    private bool _tutorialComplete;

    public override void Created()
    {
        foreach (var mission in missions)
        {
            mission.tutorialManager = this;
            mission.Node.Position = OnGround(mission.Node.Position);
        }
        Begin(Prepare());
    }

    private IEnumerator<Wait> Prepare()
    {
        var own = Bring(UserSettings.Instance.SelectedTankId, OnGround(StartsAt.Position) + Vector3.UnitY, StartsAt.Rotation, isMine: true);
        yield return Wait.Frames(2); // until it has its parts
        if (GameManager.Instance is not { } battle) yield break;
        own.NickName = UserSettings.Instance.PlayerName;
        battle.StartOfflineGame();
        own.ReloadTime = Math.Min(own.ReloadTime, SecondsToLoad);
        own.SetupWeaponParameters(own.WeaponId);
        if (GameGuiManager.Instance is { } gui)
        {
            gui.DeActivateScore();
            gui.DeActivateTimeLeft();
            gui.gameHudController.fireBtnCtr?.SetupFireButtons();
        }
        StartMission();
    }

    private static VehicleController Bring(int tankId, Vector3 at, Quaternion turn, bool isMine)
    {
        var template = Library.Find<Template>(TankManager.Instance.GetTank(tankId).TemplatePath)!;
        var vehicle = template.Make(at, turn).Get<VehicleController>()!;
        vehicle.isMine = isMine;
        vehicle.isTeamA = isMine;
        return vehicle;
    }

    /// <summary>A drone that stands still, with its side to the player.</summary>
    internal void BringTarget(Vector3 place, int hitPoints, Action<VehicleController> isHere) => Begin(Bringing(place, hitPoints, isHere));

    private static IEnumerator<Wait> Bringing(Vector3 place, int hitPoints, Action<VehicleController> isHere)
    {
        if (GameManager.Instance is not { } battle || battle.GetMyTankController() == null) yield break;
        var target = Bring(TankManager.AlwaysUnlockedTankId, place, AcrossPlayersView(place), isMine: false);
        yield return Wait.Frames(2);
        target.NickName = Words.Target;
        target.SetupOwnSettings();
        battle.OnTankJoinedTheGame(target);
        target.MaxHP = target.CurrentHP = hitPoints;
        isHere(target);
    }

    /// <summary>
    /// For a target: a side is easier to hit than a front, and fewer shells bounce off the roof behind it. It is level with the ground
    /// below: nothing moves it, so it doesn't come to rest there by itself.
    /// </summary>
    internal static Quaternion AcrossPlayersView(Vector3 place)
    {
        if (GameManager.Instance?.GetMyTankController() is not { } own) return Quaternion.Identity;
        var slope = Turns.Between(Vector3.UnitY, Terrain.Active?.NormalAt(place) ?? Vector3.UnitY);
        return slope * Turns.Looking(Vector3.Cross(Vector3.UnitY, own.Node.Position - place), Vector3.UnitY);
    }

    /// <summary>Free ground that the player sees and can hit from where he is: straight ahead if possible, or else aside.</summary>
    internal Vector3 FindInReach(float metres)
    {
        if (GameManager.Instance is not { playerCamera: { } view } battle) return Node.Position;
        if (battle.GetMyTankController() is not { } own) return Node.Position;
        var heading = MathF.Atan2(view.Node.Forward.X, view.Node.Forward.Z);
        foreach (var width in (ReadOnlySpan<float>)[SeenWidth, LeastWidth])
            for (var turn = 0; turn <= 180; turn += DegreesAside)
                foreach (var share in (ReadOnlySpan<float>)[1, 0.8f, 0.6f])
                    foreach (var side in (ReadOnlySpan<int>)[1, -1])
                    {
                        var (sine, cosine) = MathF.SinCos(heading + float.DegreesToRadians(side * turn));
                        var place = OnGround(own.Node.Position + share * metres * new Vector3(sine, 0, cosine));
                        if (IsFree(place, own) && IsInReach(place, width) && IsOpenAbove(place)) return place;
                    }
        // He is among rocks at the map's edge: something nearer will do, or else the way back is shown.
        return metres > NearEnough ? FindInReach(metres / 2) : OnGround(StartsAt.Position);
    }

    internal static bool IsPlayerRolling => GameManager.Instance?.GetMyTankController() is { CurrentSpeed: > 2 };

    /// <summary>
    /// Whether the player would see and hit a drone there, wherever he looks now. What is between his eye and his vehicle hides nothing.
    /// </summary>
    /// <param name="width">Metres of it that nothing covers.</param>
    internal static bool IsInReach(Vector3 place, float width = LeastWidth)
    {
        if (GameManager.Instance?.GetMyTankController() is not { CameraTarget: { } eye } own) return false;
        var gun = own.GetJointTurretPosition();
        return own.CanPointAt(place + SeenHeight * Vector3.UnitY)
            && IsSeen(place, gun, width) && IsSeen(place, eye.Position, width) && IsOpenToShells(place, gun, own.RaycastLayers);
    }

    /// <summary>The scope looks over a wreck or a rise right before the player, but his gun fires into it.</summary>
    private static bool IsOpenToShells(Vector3 place, Vector3 gun, int layers)
    {
        var way = place + Vector3.UnitY - gun;
        return !Rays.First(gun, Vector3.Normalize(way), MathF.Max(way.Length() - BeforeDrone, 0), layers, out _);
    }

    /// <summary>Rockets come down from there.</summary>
    private static bool IsOpenAbove(Vector3 place)
    {
        var top = place + BeforeDrone * Vector3.UnitY;
        return !Rays.Sphere(top, SeenWidth, Vector3.UnitY, RocketsHeight, GameLayerUtils.GetShellRaycastLayerMask(), out _);
    }

    private static bool IsFree(Vector3 place, VehicleController own)
    {
        if (AIManager.Instance?.Ways.IsFree(place) == false) return false;
        if (MathF.Abs(place.Y - OnGround(own.Node.Position).Y) > MostClimb) return false;
        var from = Vector3.Lerp(own.Node.Position, place, BeforePlayer);
        var vehicles = GameManager.Instance!.GetAllTankControllers();
        return vehicles.All(other => other == own || DistanceFromLine(other.Node.Position, from, place) > FromWrecks);
    }

    private static float DistanceFromLine(Vector3 point, Vector3 from, Vector3 to)
    {
        AITracksController.GetClosestPoint(new(point.X, point.Z), new(from.X, from.Z), new(to.X, to.Z), out var nearest, out _);
        return Vector2.Distance(new(point.X, point.Z), nearest);
    }

    private static bool IsSeen(Vector3 place, Vector3 eye, float width)
    {
        var look = place + SeenHeight * Vector3.UnitY - eye;
        var layers = 1 << GameLayerUtils.GetDefaultLayer() | 1 << GameLayerUtils.GetTreeColliderLayer();
        return !Rays.Sphere(eye, width / 2, Vector3.Normalize(look), look.Length(), layers, out _);
    }

    private static Vector3 OnGround(Vector3 place) => place with { Y = Terrain.Active?.HeightAt(place) ?? place.Y };

    public override void Frame()
    {
        if (_tutorialComplete || missions[_activeMission] is not { stateMission: TutorialMissionState.Active } mission) return;
        mission.UpdateMission();
        if (Scenes.MainCamera is not { } view || GameManager.Instance?.GetMyTankController() is not { } own) return;
        if (own.GetSecondaryWeapon() is { Capacity: 0 }) own.SetupWeaponParameters(own.WeaponId); // nobody learns without rockets
        uiManager.ShowWay(mission.Node.Position - own.Node.Position, view);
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
