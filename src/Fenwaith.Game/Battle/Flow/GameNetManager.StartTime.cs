namespace Fenwaith.Game;

// The moment in which the battle starts everywhere: of all proposals the earliest one.
public sealed partial class GameNetManager
{
    private const float ProposalTolerance = 5;

    /// <summary>Seconds on the clock that all players of the room share.</summary>
    public double GameStartTime { get; private set; }
    public bool IsGameStartCountDownActivated { get; private set; }

    /// <summary>Proposes a start to everybody.</summary>
    public void CallRPC_SetGameStartTime(double gameStartTime)
    {
        if (!(gameStartTime >= 0 && gameStartTime - GameNetwork.GetTime() <= GameManager.StartGameCountDownDelay + ProposalTolerance))
        {
            SetStartTimeElapsed();
            return;
        }
        SetGameStartTime(gameStartTime);
        CallOthers(nameof(TankNetwork.RPC_SetGameStartTime), gameStartTime);
    }

    /// <summary>Somebody has proposed a start; nobody waits longer than one countdown.</summary>
    public void SetGameStartTime(double gameStartTime)
    {
        if (!double.IsFinite(gameStartTime)) return;
        if (gameStartTime < 0)
        {
            // Kept as it is, it would make the battle look very old.
            SetStartTimeElapsed();
            return;
        }
        if (IsGameStartCountDownActivated && GameStartTime < gameStartTime) return;
        GameStartTime = Math.Min(gameStartTime, GameNetwork.GetTime() + GameManager.StartGameCountDownDelay);
        IsGameStartCountDownActivated = true;
    }

    /// <summary>Starts at once.</summary>
    public void SetStartTimeElapsed()
    {
        FWDebug.LogWarning("SetStartTimeElapsed() called.");
        (GameStartTime, IsGameStartCountDownActivated) = (GameNetwork.GetTime(), true);
    }

    /// <summary>Seconds left.</summary>
    public float GetStartCountDown() => (float)Math.Max(0, GameStartTime - GameNetwork.GetTime());
    public bool ShouldBeGameStarted() => IsGameStartCountDownActivated && GameNetwork.GetTime() >= GameStartTime;
    public float GetGameTimeElapsed() => (float)(GameNetwork.GetTime() - GameStartTime);
}
