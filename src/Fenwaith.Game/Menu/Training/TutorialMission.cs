namespace Fenwaith.Game;

public enum TutorialMissionState { NotStarted, Active, Ended }

/// <summary>Base class for the tutorial's missions. The node marks where the player should look or go.</summary>
public abstract partial class TutorialMission : Component
{
    public required Phrase Text { get; init; }
    public TutorialMissionState State { get; private set; }

    /// <summary>Whether the player is doing what the mission teaches, which they have to do once. Null without such a task.</summary>
    public Func<GameManager, VehicleController, bool>? IsPractising { get; init; }
    private protected bool HasPractised { get; private set; }

    public static Tutorial? tutorialManager => TutorialManager.Instance;

    public event Action? Ended;

    public virtual void Update(TutorialBattle battle)
    {
        if (!HasPractised) HasPractised = IsPractising?.Invoke(battle.Battle, battle.OwnVehicle) != false;
    }

    public virtual void Start(TutorialBattle battle) => State = TutorialMissionState.Active;

    public void End()
    {
        State = TutorialMissionState.Ended;
        Ended?.Invoke();
    }
}
