namespace Fenwaith.Game;

/// <summary>
/// Teaches how to fight, in a battle without others: places to go to, one after the other, whose texts say what to do on the way.
/// Targets stand in reach.
/// </summary>
public sealed class TutorialManager : Component, IKnown
{
    public const string TemplatePath = "Tutorial/TutorialManager";

    private const int TargetHitPoints = 350;

    public static TutorialManager? Instance => Known<TutorialManager>.One;

    /// <summary>Coins for whoever stays to the end.</summary>
    public int bonus { get; set; } = 2000;
    public required IReadOnlyList<TutorialMission> missions { get; init; }
    public required UITutorialManager uiManager { get; init; }

    /// <summary>Where the player begins, and where the targets stand, on the ground below.</summary>
    public required Node StartsAt { get; init; }
    public required IReadOnlyList<Node> TargetsAt { get; init; }

    private int _activeMission;
    private bool _tutorialComplete;

    public override void Created()
    {
        foreach (var mission in missions)
        {
            mission.tutorialManager = this;
            Ground(mission.Node);
        }
        Begin(Prepare());
    }

    private IEnumerator<Wait> Prepare()
    {
        var own = Bring(UserSettings.Instance.SelectedTankId, StartsAt, isMine: true);
        VehicleController[] targets = [.. TargetsAt.Select(place => Bring(TankManager.AlwaysUnlockedTankId, place, isMine: false))];
        yield return Wait.Frames(2); // until they have their parts
        if (GameManager.Instance is not { } battle) yield break;
        own.NickName = UserSettings.Instance.PlayerName;
        foreach (var target in targets) target.NickName = Words.Target;
        battle.StartOfflineGame();
        foreach (var target in targets) target.CurrentHP = TargetHitPoints;
        if (GameGuiManager.Instance is { } gui)
        {
            gui.DeActivateScore();
            gui.DeActivateTimeLeft();
            gui.gameHudController.fireBtnCtr?.SetupFireButtons();
        }
        StartMission();
    }

    private static VehicleController Bring(int tankId, Node place, bool isMine)
    {
        Ground(place);
        var template = Library.Find<Template>(TankManager.Instance.GetTank(tankId).TemplatePath)!;
        var vehicle = template.Make(place.Position + Vector3.UnitY, place.Rotation).Get<VehicleController>()!;
        (vehicle.isMine, vehicle.isTeamA) = (isMine, isMine);
        return vehicle;
    }

    private static void Ground(Node place) => place.Position = place.Position with { Y = Terrain.Active?.HeightAt(place.Position) ?? place.Position.Y };

    public override void Frame()
    {
        if (_tutorialComplete || missions[_activeMission] is not { stateMission: TutorialMissionState.Active } mission) return;
        mission.UpdateMission();
        if (GameManager.Instance is { playerCamera: { } view } battle && battle.GetMyTankController() is { } own)
            uiManager.ShowWay(mission.Node.Position - own.Node.Position, view.Node);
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
        WindowManager.ShowWindowTutorialEnd();
    }

    public static void OnClickEndTutorial() => AppManager.LoadMenuScene();
}
