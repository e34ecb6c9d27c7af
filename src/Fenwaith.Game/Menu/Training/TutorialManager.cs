namespace Fenwaith.Game;

/// <summary>
/// Runs the tutorial: an offline battle in which the player learns to drive, aim and fire, one step after the other. Instructions for each
/// step stay on the screen until the step is done.
/// </summary>
public sealed class TutorialManager : Component, IRegistered
{
    public const string TemplatePath = "Tutorial/TutorialManager";

    /// <summary>
    /// Maximum reload time of the player's rockets during the tutorial. It is short, so that players who fire before the rockets have
    /// locked on can soon try again.
    /// </summary>
    private const int MaxReloadSeconds = 3;

    /// <summary>Seconds between the end of the last step and the closing message, so that the player sees the last drone explode.</summary>
    private const float EndDelaySeconds = 2;

    /// <summary>Frames until the parts of a new vehicle have been created.</summary>
    private const int VehicleSetupFrames = 2;

    private int _activeMissionIndex;
    private bool _isTutorialComplete;

    public static TutorialManager? Instance => Registry<TutorialManager>.NewestComponent;

    /// <summary>Coins for completing the tutorial.</summary>
    public int bonus { get; set; } = 2000;
    public required IReadOnlyList<TutorialMission> missions { get; init; }
    public required UITutorialManager uiManager { get; init; }

    /// <summary>Where the player's vehicle starts. The vehicle is placed on the ground, whatever the height of this node.</summary>
    public required Node Start { get; init; }

    /// <summary>Chooses the targets' positions. Null until the player's vehicle is ready, which is before the first step starts.</summary>
    internal TargetPlacement? Targets { get; private set; }

    public override void OnCreated()
    {
        foreach (var mission in missions)
        {
            mission.tutorialManager = this;
            mission.Node.Position = TargetPlacement.DropToGround(mission.Node.Position);
        }
        Begin(PrepareBattle());
    }

    private IEnumerator<Wait> PrepareBattle()
    {
        var start = TargetPlacement.DropToGround(Start.Position) + Vector3.UnitY;
        var ownVehicle = SpawnVehicle(UserSettings.Instance.SelectedTankId, start, Start.Rotation, isMine: true);
        yield return Wait.ForFrames(VehicleSetupFrames);
        if (GameManager.Instance is not { } battle) yield break;
        ownVehicle.NickName = UserSettings.Instance.PlayerName;
        battle.StartOfflineGame();
        ownVehicle.Stats.RocketReloadSeconds = Math.Min(ownVehicle.Stats.RocketReloadSeconds, MaxReloadSeconds);
        ownVehicle.Weapons.ApplyStats();
        if (GameGuiManager.Instance is { } gui)
        {
            gui.Score.HideTeams();
            gui.Score.TimeLeft.Node.IsOn = false;
            gui.gameHudController.fireBtnCtr.SetupFireButtons();
        }
        Targets = new(battle, ownVehicle, lastResort: Start.Position);
        StartMission();
    }

    private static VehicleController SpawnVehicle(int tankId, Vector3 position, Quaternion rotation, bool isMine)
    {
        var template = Library.Find<Template>(Tanks.Get(tankId).TemplatePath)!;
        var vehicle = template.Instantiate(position, rotation).Get<VehicleController>()!;
        vehicle.isMine = isMine;
        vehicle.isTeamA = isMine;
        return vehicle;
    }

    /// <summary>Spawns a stationary drone.</summary>
    internal void SpawnTarget(Vector3 position, Quaternion rotation, int hitPoints, Action<VehicleController> onSpawned) =>
        Begin(SpawnTargetRoutine(position, rotation, hitPoints, onSpawned));

    private static IEnumerator<Wait> SpawnTargetRoutine(
        Vector3 position, Quaternion rotation, int hitPoints, Action<VehicleController> onSpawned)
    {
        var target = SpawnVehicle(TankManager.AlwaysUnlockedTankId, position, rotation, isMine: false);
        yield return Wait.ForFrames(VehicleSetupFrames);
        target.NickName = UiText.Target;
        target.SetupDefaultSettings();
        GameManager.Instance?.OnTankJoinedTheGame(target);
        target.MaxHP = target.CurrentHP = hitPoints;
        onSpawned(target);
    }

    public override void OnFrame()
    {
        if (_isTutorialComplete || missions[_activeMissionIndex] is not { stateMission: TutorialMissionState.Active } mission) return;
        mission.UpdateMission();
        if (Scenes.MainCamera is not { } camera || GameManager.Instance?.Vehicles.Own is not { } ownVehicle) return;
        // Refills the rockets, because some steps of the tutorial need them.
        if (ownVehicle.Weapons.SecondaryWeapon is { Capacity: 0 }) ownVehicle.Weapons.ApplyStats();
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
        UserManager.Instance.Wallet.AddCoins(bonus);
        uiManager.Node.IsOn = false;
        RunAfter(EndDelaySeconds, GameWindow.TutorialEnd.Show);
    }

    public static void OnClickEndTutorial() => GameScenes.LoadMenu();
}
