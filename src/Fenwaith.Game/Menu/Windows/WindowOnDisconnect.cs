namespace Fenwaith.Game;

/// <summary>Tells the player that the connection can't be restored. The button opens the main menu or the battle results.</summary>
public sealed class WindowOnDisconnect : Component
{
    private bool _leadsToResults;

    public void ActivateGoToGameResults() => _leadsToResults = true;

    public void OnClickContinue()
    {
        WindowManager.HideWindowOnDiconnect();
        if (_leadsToResults) AppManager.LoadGameResultsScene();
        else AppManager.LoadMenuScene();
    }
}
