namespace Fenwaith.Game;

/// <summary>Tells the player that the connection can't be restored. The button opens the main menu or the battle results.</summary>
public sealed class WindowOnDisconnect : Component
{
    private bool _opensResults;

    public void ActivateGoToGameResults() => _opensResults = true;

    public void OnClickContinue()
    {
        WindowManager.HideWindowOnDiconnect();
        if (_opensResults) GameScenes.LoadResults();
        else GameScenes.LoadMenu();
    }
}
