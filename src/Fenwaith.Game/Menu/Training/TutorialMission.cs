namespace Fenwaith.Game;

public enum TutorialMissionState { NotStarted, Active, Ended }

/// <summary>
/// Base class for the steps of the tutorial. The text of a step is shown until the step is done, and its node marks where the player should
/// look or go.
/// </summary>
public abstract partial class TutorialMission : Component
{
    public required Phrase Text { get; init; }

    public TutorialMissionState State { get; private set; }

    /// <summary>
    /// Returns whether the player is currently doing what the step teaches. They have to do this at least once. Null if there is nothing to
    /// practise.
    /// </summary>
    public Func<GameManager, VehicleController, bool>? IsPractising { get; init; }
    private protected bool HasPractised { get; private set; }

    public static TutorialManager? tutorialManager => TutorialManager.Instance;

    /// <summary>Raised when the player has done what the step asks for.</summary>
    public event Action? Ended;

    /// <summary>Called every frame while the step is active.</summary>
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
