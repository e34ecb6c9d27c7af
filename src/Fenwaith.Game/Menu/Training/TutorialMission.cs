namespace Fenwaith.Game;

public enum TutorialMissionState { NotStarted, Active, Ended }

/// <summary>One lesson: its text stands on the screen until it is done.</summary>
public abstract class TutorialMission : Component
{
    public required Phrase missionText { get; init; }

    public TutorialManager? tutorialManager { get; set; }
    public TutorialMissionState stateMission { get; private set; }

    public virtual void UpdateMission() { }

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
