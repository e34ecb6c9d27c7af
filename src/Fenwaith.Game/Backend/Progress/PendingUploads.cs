namespace Fenwaith.Game;

/// <summary>Uploads what the server doesn't have yet: after each sign-in, after a request got lost, and when the game quits.</summary>
internal sealed class PendingUploads(
    ServerSession session, ProfileUploads profiles, ProfileComparison comparison, SettingsReports settings, BattleReports battles,
    WarReports wars)
{
    public void UploadAfterSignIn()
    {
        comparison.CompareIfDue();
        profiles.UploadChanges();
        wars.SendPendingResult();
    }

    public void RetryLostRequest()
    {
        // A lost purchase isn't sent again. Instead, the whole profile is uploaded, which contains the purchase.
        switch (session.UnsentData.TakeNextRetry())
        {
            case RetryableRequest.None: break;
            case RetryableRequest.Comparison: comparison.CompareIfDue(); break;
            case RetryableRequest.Options: settings.UploadOptions(); break;
            case RetryableRequest.WarResult: wars.SendPendingResult(); break;
            default: profiles.Backup(); break;
        }
    }

    /// <summary>Uploads everything when the game quits, because the player may continue on another machine.</summary>
    public void UploadBeforeQuit()
    {
        battles.UploadLastBattle();
        profiles.UploadChanges();
    }
}
