namespace Fenwaith.Game;

public sealed partial class BackEndManager
{
    private const double ResendDelaySeconds = 5;

    private static UnsentData _unsent = new();

    /// <summary>Kinds of requests that can get lost, in the order in which they are retried.</summary>
    [Flags]
    public enum Transmission
    {
        None = 0, BestBackup = 1, Purchase = 2, Statistic = 4, Upgrade = 8, Account = 16, Setup = 32, WarResult = 64,
    }

    public Transmission transmissionError => _unsent.LostRequests;

    private void RetryLostRequests()
    {
        // A lost purchase isn't sent again: the whole profile, which contains it, is uploaded instead.
        switch (_unsent.TakeNext())
        {
            case Transmission.None: break;
            case Transmission.BestBackup: SyncWithBackend(); break;
            case Transmission.Setup: UploadSetup(); break;
            case Transmission.WarResult: SendWarResult(); break;
            default: BackupAccount(); break;
        }
    }

    /// <summary>
    /// Data that still has to be sent to the server. Kept across scenes, because the end of a scene cancels its requests.
    /// </summary>
    private sealed class UnsentData
    {
        private long _acceptedChanges;
        private double _nextRetryAt;

        /// <summary>
        /// Orders without a reply. The server may already have deducted their price, so until they are settled, the profiles aren't
        /// compared, and UploadChangedProfile doesn't send anything.
        /// </summary>
        public List<Order> Orders { get; } = [];

        /// <summary>Requests that got lost, or whose data changed while they were being sent. They are retried one by one.</summary>
        public Transmission LostRequests { get; private set; }

        /// <summary>
        /// Whether the profile has changed since the server last accepted it. It is uploaded after each sign-in, in each new scene and when
        /// the game quits.
        /// </summary>
        public bool HasUnsentProfile => UserSettings.Instance.daoManager.ChangeCount != _acceptedChanges;

        /// <param name="changes">The profile's change counter when it was sent.</param>
        public void MarkProfileSent(long changes) => _acceptedChanges = changes;

        public void Add(Transmission lost) => LostRequests |= lost;

        /// <summary>Returns at most one request every few seconds, so that a server that comes back online isn't flooded.</summary>
        public Transmission TakeNext()
        {
            if (LostRequests == Transmission.None || Clock.Now < _nextRetryAt) return Transmission.None;
            _nextRetryAt = Clock.Now + ResendDelaySeconds;
            var next = (Transmission)((int)LostRequests & -(int)LostRequests);
            LostRequests &= ~next;
            return next;
        }

        /// <summary>Marks the profile as not uploaded, because the server has a different one now.</summary>
        public void MarkProfileUnsent() => _acceptedChanges = 0;

        /// <summary>
        /// Discards the lost requests, and marks the profile as not uploaded. Called after each sign-in, because the account may be another
        /// one.
        /// </summary>
        public void Reset()
        {
            LostRequests = Transmission.None;
            MarkProfileUnsent();
        }
    }
}
