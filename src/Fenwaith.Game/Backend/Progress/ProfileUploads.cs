using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>Uploads the profile after <see cref="ProfileComparison"/>, because it could otherwise replace a better one.</summary>
internal sealed class ProfileUploads(ServerRequests requests, ServerSession session, UserSettings profile, Market market)
{
    private const double BackupDelaySeconds = 5;

    private Routine? _delayedBackup;

    public bool HasUnsentChanges => session.UnsentData.IsProfileUnsent(profile.Store.ChangeCount);

    /// <summary>Uploads the profile now, or after the current upload.</summary>
    public void Backup()
    {
        if (!session.IsSignedIn) return;
        if (requests.IsPending(Endpoints.UploadProfile))
        {
            session.UnsentData.AddLostRequest(RetryableRequest.Account); // the current upload may not include the latest changes
            return;
        }
        _delayedBackup?.Stop();
        if (session.IsProfileCompared) Upload();
        else requests.WriteLog("Post user info before GetNewBestBackup");
    }

    /// <summary>Uploads the profile after a few seconds, so that several purchases in a row need only one upload.</summary>
    public void BackupLater()
    {
        var isScheduled = _delayedBackup is { IsFinished: false };
        if (session.IsSignedIn && !isScheduled) _delayedBackup = requests.RunAfter(BackupDelaySeconds, Backup);
    }

    /// <summary>Uploads the profile if it has changed, unless the result of an order is still unknown.</summary>
    public void UploadChanges()
    {
        var isOrderPending = session.UnsentData.PendingOrders.Count > 0;
        if (session.IsProfileCompared && !isOrderPending && HasUnsentChanges) Upload();
    }

    /// <param name="onReply">Called with an empty reply if the server has accepted the profile.</param>
    public Routine Upload(Action<string>? onReply = null)
    {
        var changeCount = profile.Store.ChangeCount;
        RequestForm form = new()
        {
            { "coins", profile.Coins }, { "marketId", market.IdToInt }, { "cs", JsonSerializer.Serialize(profile.Backup.Create()) },
        };
        return requests.Send(Endpoints.UploadProfile, form, reply =>
        {
            if (reply == "") session.UnsentData.MarkProfileSent(changeCount);
            onReply?.Invoke(reply);
        }, retryType: RetryableRequest.Account);
    }
}
