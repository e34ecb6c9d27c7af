namespace Fenwaith.Game;

// From the loaded map to the moment in which the battle starts for everybody.
public sealed partial class GameManager
{
    /// <summary>Seconds.</summary>
    public static float StartGameCountDownDelay => AppManager.IsBetaTesting ? 3 : 10;

    /// <summary>A start that leaves everybody the time of the countdown, on the clock that all share.</summary>
    public double GetGameStartTime() => GameNetwork.GetTime() + StartGameCountDownDelay;

    /// <summary>Called for each vehicle once its numbers are set.</summary>
    public void OnTankJoinedTheGame(VehicleController tankController) => AddTankToPools(tankController);

    /// <summary>Proposes the start of the countdown to everybody.</summary>
    public void StartNetGameInFewSecs() => StillToCome.Tell(nameof(GameManager));

    public void StartTutorial() => StartTheGame();
}
