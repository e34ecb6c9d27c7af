namespace Fenwaith.Game;

public enum TutorialMissionState { NotStarted, Active, Ended }

/// <summary>One lesson: its text stands on the screen until it is done. Its node is where the player is to look or to go.</summary>
public abstract class TutorialMission : Component
{
    public required Phrase missionText { get; init; }

    public TutorialManager? tutorialManager { get; set; }
    public TutorialMissionState stateMission { get; private set; }

    /// <summary>
    /// Whether the player does what the text asks for. The lesson isn't over before he has done so once;
    /// none: there is nothing else to do.
    /// </summary>
    public Func<GameManager, VehicleController, bool>? Practises { get; init; }
    private protected bool HasPractised { get; private set; }

    public virtual void UpdateMission()
    {
        if (HasPractised || GameManager.Instance is not { } battle || battle.GetMyTankController() is not { } own) return;
        HasPractised = Practises?.Invoke(battle, own) != false;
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
