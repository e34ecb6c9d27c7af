namespace Fenwaith.Game;

/// <summary>Says that the connection is lost for good, and leads to the menu or the results.</summary>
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
