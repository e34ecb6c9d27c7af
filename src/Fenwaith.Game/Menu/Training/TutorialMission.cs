namespace Fenwaith.Game;

public enum TutorialMissionState { NotStarted, Active, Ended }

/// <summary>
/// Base class for the steps of the tutorial. The text of a step is shown until the step is done, and its node marks where the player should
/// look or go.
/// </summary>
public abstract class TutorialMission : Component
{
    public required Phrase missionText { get; init; }

    public TutorialManager? tutorialManager { get; set; }
    public TutorialMissionState stateMission { get; private set; }

    /// <summary>
    /// Returns whether the player is currently doing what the step teaches. They have to do this at least once. Null if there is nothing to
    /// practise.
    /// </summary>
    public Func<GameManager, VehicleController, bool>? IsPractising { get; init; }
    private protected bool HasPractised { get; private set; }
    private protected TutorialBattle? Battle => tutorialManager?.Battle;

    public virtual void UpdateMission()
    {
        if (!HasPractised && Battle is { } battle) HasPractised = IsPractising?.Invoke(battle.Battle, battle.OwnVehicle) != false;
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
