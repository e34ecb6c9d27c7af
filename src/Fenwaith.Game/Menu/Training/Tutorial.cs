namespace Fenwaith.Game;

/// <summary>Runs the tutorial: an offline battle whose missions teach the player to drive, aim and fire.</summary>
public class Tutorial : Component, IRegistered
{
    public const string TemplatePath = "Tutorial/TutorialManager";

    private const float EndDelaySeconds = 2; // before the closing message, so that the player sees the last explosion

    private int _activeMissionIndex;
    private bool _isTutorialComplete;

    public int RewardCoins { get; set; } = 2000;
    public required IReadOnlyList<TutorialMission> Missions { get; init; }
    public required TutorialInstructions Instructions { get; init; }

    /// <summary>Where the player's vehicle starts. The height doesn't matter: it is put on the ground.</summary>
    public required Node Start { get; init; }

    /// <summary>Null until the player's vehicle is ready, which is before the first mission starts.</summary>
    internal TutorialBattle? Battle { get; private set; }

    private TutorialMission ActiveMission => Missions[_activeMissionIndex];

    public override void OnCreated()
    {
        foreach (var mission in Missions)
        {
            mission.Ended += StartNextMission;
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
        Battle = new(battle, ownVehicle, AIManager.Instance?.Pathfinder, Start.Position);
        Battle.ShortenReloadTime();
        if (GameGuiManager.Instance is { } screen) HideUnusedElements(screen);
        StartMission(Battle);
    }

    private static void HideUnusedElements(GameGuiManager screen)
    {
        screen.Score.HideTeams();
        screen.Score.TimeLeft.Node.IsOn = false;
        screen.ControlPanel.WeaponButtons.Fire.HideUnneededButtons();
    }

    public override void OnFrame()
    {
        if (Battle is not { } battle || _isTutorialComplete) return;
        var mission = ActiveMission;
        mission.Update(battle);
        battle.RefillRockets();
        if (Scenes.MainCamera is { } camera)
            Instructions.ShowDirection(mission.Node.Position - battle.OwnVehicle.Node.Position, camera);
    }

    private void StartMission(TutorialBattle battle)
    {
        Instructions.ShowStep(_activeMissionIndex + 1, Missions.Count);
        Instructions.ShowText(ActiveMission.Text);
        ActiveMission.Start(battle);
    }

    public void StartNextMission()
    {
        if (Battle is not { } battle) return;
        if (_activeMissionIndex + 1 == Missions.Count) EndTutorial();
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
        UserManager.Instance.Wallet.AddCoins(RewardCoins);
        Instructions.Node.IsOn = false;
        RunAfter(EndDelaySeconds, GameWindow.TutorialEnd.Show);
    }

    public static void OnClickEndTutorial() => GameScenes.LoadMenu();
}
