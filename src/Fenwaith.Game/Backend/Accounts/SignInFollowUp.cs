namespace Fenwaith.Game;

/// <summary>What else the game does when the player starts to sign in, has signed in, or is refused by the server.</summary>
internal sealed class SignInFollowUp(
    ServerRequests requests, ServerSession session, DeveloperRequests developers, PriceLists prices, PendingUploads uploads,
    OwnNickname nickname)
{
    public void FetchGameProperties() => developers.FetchGameProperties(static properties =>
    {
        ServerUpdates.ApplyGameProperties(properties);
        SeasonalGreeting.TryShow();
    });

    public void CompleteSignIn()
    {
        requests.WriteLog("On loged");
        uploads.UploadAfterSignIn();
        prices.FetchVehiclePrices();
        nickname.SyncWithAccount();
        HangarFrame.Refresh();
        AccountPanelController.Instance?.OnSignedIn();
        developers.FetchNewestVersion();
        LostName.AskOwner();
    }

    public void EndSession(LoginState reason)
    {
        if (reason == LoginState.VersionTooOld) ShowOutdatedMessage();
        else if (reason == LoginState.Banned) EndedSession.Ban();
        else EndedSession.Suspend(reason);
    }

    /// <summary>Tells the player once that this version is too old. Every scene tries to sign in again, but may have no shop.</summary>
    private void ShowOutdatedMessage()
    {
        if (ShopPanelController.Instance == null || session.State == LoginState.VersionTooOld) return;
        session.State = LoginState.VersionTooOld;
        developers.FetchNewestVersion(); // the reply also contains the download address of the new version
        MenuMessageWindow.Open()?.ShowOutdatedVersion();
    }
}
