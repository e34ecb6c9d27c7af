namespace Fenwaith.Game;

/// <summary>
/// Runs the tutorial: an offline battle in which the player learns to drive, aim and fire, one step after the other. Instructions for each
/// step stay on the screen until the step is done.
/// </summary>
public sealed class TutorialManager : Component, IRegistered
{
    public const string TemplatePath = "Tutorial/TutorialManager";

    /// <summary>Seconds between the end of the last step and the closing message, so that the player sees the last drone explode.</summary>
    private const float EndDelaySeconds = 2;

    private int _activeMissionIndex;
    private bool _isTutorialComplete;

    public static TutorialManager? Instance => Registry<TutorialManager>.NewestComponent;

    /// <summary>Coins for completing the tutorial.</summary>
    public int bonus { get; set; } = 2000;
    public required IReadOnlyList<TutorialMission> missions { get; init; }
    public required UITutorialManager uiManager { get; init; }

    /// <summary>Where the player's vehicle starts. The vehicle is placed on the ground, whatever the height of this node.</summary>
    public required Node Start { get; init; }

    /// <summary>Null until the player's vehicle is ready, which is before the first step starts.</summary>
    internal TutorialBattle? Battle { get; private set; }

    private TutorialMission ActiveMission => missions[_activeMissionIndex];

    public override void OnCreated()
    {
        foreach (var mission in missions)
        {
            mission.Ended += MissionIsComplete;
            mission.Node.Position = TargetPlacement.DropToGround(mission.Node.Position);
        }
        Begin(PrepareBattle());
    }

    private IEnumerator<Wait> PrepareBattle()
    {
        var start = TargetPlacement.DropToGround(Start.Position) + Vector3.UnitY;
        var ownVehicle = TutorialBattle.SpawnVehicle(UserSettings.Instance.SelectedTankId, start, Start.Rotation, isMine: true);
        yield return Wait.ForFrames(TutorialBattle.VehicleSetupFrames);
        if (GameManager.Instance is not { } battle) yield break;
        ownVehicle.NickName = UserSettings.Instance.PlayerName;
        battle.StartOfflineGame();
        Battle = new(battle, ownVehicle, Start.Position);
        Battle.ShortenReloadTime();
        if (GameGuiManager.Instance is { } screen) HideUnusedElements(screen);
        StartMission(Battle);
    }

    private static void HideUnusedElements(GameGuiManager screen)
    {
        screen.Score.HideTeams();
        screen.Score.TimeLeft.Node.IsOn = false;
        screen.gameHudController.WeaponButtons.Fire.SetupFireButtons();
    }

    public override void OnFrame()
    {
        if (Battle is not { } battle || _isTutorialComplete) return;
        var mission = ActiveMission;
        mission.UpdateMission(battle);
        battle.RefillRockets();
        if (Scenes.MainCamera is { } camera) uiManager.ShowDirection(mission.Node.Position - battle.OwnVehicle.Node.Position, camera);
    }

    private void StartMission(TutorialBattle battle)
    {
        uiManager.ShowStep(_activeMissionIndex + 1, missions.Count);
        SetMissionText(ActiveMission.missionText);
        ActiveMission.StartMission(battle);
    }

    public void SetMissionText(string text) => uiManager.setMissionTextText(text);

    public void MissionIsComplete()
    {
        if (Battle is not { } battle) return;
        if (_activeMissionIndex + 1 == missions.Count) EndTutorial();
        else
        {
            _activeMissionIndex++;
            StartMission(battle);
        }
    }

    private void EndTutorial()
    {
        if (_isTutorialComplete) return;
        _isTutorialComplete = true;
        UserManager.Instance.Wallet.AddCoins(bonus);
        uiManager.Node.IsOn = false;
        RunAfter(EndDelaySeconds, GameWindow.TutorialEnd.Show);
    }

    public static void OnClickEndTutorial() => GameScenes.LoadMenu();
}
