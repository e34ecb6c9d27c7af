namespace Fenwaith.Game;

public enum TutorialMissionState { NotStarted, Active, Ended }

/// <summary>One lesson: its text stands on the screen until it is done.</summary>
public abstract class TutorialMission : Component
{
    public required Phrase missionText { get; init; }

    public TutorialManager? tutorialManager { get; set; }
    public TutorialMissionState stateMission { get; private set; }

    /// <summary>Whether the player does what the text asks for. The lesson isn't over before he has done so once.</summary>
    public Func<GameManager, VehicleController, bool> Practises { get; init; } = static (_, _) => true;
    private protected bool HasPractised { get; private set; }

    /// <summary>Where the player is to look or to go.</summary>
    public virtual Vector3 Place => Node.Position;

    public virtual void UpdateMission()
    {
        if (!HasPractised && GameManager.Instance is { } battle && battle.GetMyTankController() is { } own) HasPractised = Practises(battle, own);
    }

    public virtual void StartMission()
    {
        stateMission = TutorialMissionState.Active;
        tutorialManager?.SetMissionText(missionText);
    }

    public virtual void StopMission()
    {
        stateMission = TutorialMissionState.Ended;
        tutorialManager?.MissionIsComplete();
    }
}
