namespace Fenwaith.Game;

/// <summary>Uploads what the server doesn't have yet: after each sign-in, after a request got lost, and when the game quits.</summary>
internal sealed class PendingUploads(
    ServerSession session, ProfileSync profiles, SettingsReports settings, BattleReports battles, WarReports wars)
{
    public void UploadAfterSignIn()
    {
        profiles.Compare();
        profiles.UploadChanges();
        wars.SendPendingResult();
    }

    /// <summary>Sends the next request that got lost. Call this in every frame.</summary>
    public void RetryLostRequest()
    {
        // A lost purchase isn't sent again. Instead, the whole profile is uploaded, which contains the purchase.
        switch (session.UnsentData.TakeNextRetry())
        {
            case RetryableRequest.None: break;
            case RetryableRequest.BestBackup: profiles.Compare(); break;
            case RetryableRequest.Setup: settings.UploadOptions(); break;
            case RetryableRequest.WarResult: wars.SendPendingResult(); break;
            default: profiles.Backup(); break;
        }
    }

    /// <summary>
    /// Uploads everything when the game quits, because the player may continue on another machine. If they quit during a battle, the result
    /// of the battle has already been recorded.
    /// </summary>
    public void UploadBeforeQuit()
    {
        battles.UploadLastBattle();
        profiles.UploadChanges();
    }
}
