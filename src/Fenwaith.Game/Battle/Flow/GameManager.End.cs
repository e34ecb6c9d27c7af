namespace Fenwaith.Game;

// The end of the battle: somebody finds it decided, the room agrees, and everybody goes on to the results.
public sealed partial class GameManager
{
    /// <summary>The last result that the room told and this machine did not believe; the next one replaces it.</summary>
    public RoomGameResultEnum lastGameResult { get; set; } = RoomGameResultEnum.InGame;

    public bool GameQuited { get; private set; }

    /// <summary>With one player nobody wins by being the last.</summary>
    public bool IsOnePlayerGame { get; private set; }

    public void MyTeamWonTheGame() => StillToCome.Tell(nameof(GameManager));
    public void MyTeamLostTheGame() => StillToCome.Tell(nameof(GameManager));
    public void GameEndedInADraw() => StillToCome.Tell(nameof(GameManager));
    public void GameEndedInANA() => StillToCome.Tell(nameof(GameManager));

    /// <summary>Ends the battle on this machine.</summary>
    public void GameOverFromPropsChange(GameResultEnum result) => StillToCome.Tell(nameof(GameManager));

    public void UserQuitTheGame() => StillToCome.Tell(nameof(GameManager));
    public void UserQuitTheGameDelayed() => StillToCome.Tell(nameof(GameManager));
    public void QuitAiGame() => StillToCome.Tell(nameof(GameManager));

    /// <summary>The connection is lost for good.</summary>
    public void HandleDisconnection() => StillToCome.Tell(nameof(GameManager));
    public void HandleFatalError() => StillToCome.Tell(nameof(GameManager));
    public void DeactivateTankGui(VehicleController? tankController) => StillToCome.Tell(nameof(GameManager));

    public void ActivateWindowGameMenu() => StillToCome.Tell(nameof(GameManager));
    public void DeActivateWindowGameMenu() => StillToCome.Tell(nameof(GameManager));
    public bool IsActiveWindowGameMenu() => WindowManager.IsActiveWindowGameMenuOrOptions;
    public void SetCommercialInfo() => StillToCome.Tell(nameof(GameManager));
}
