namespace Fenwaith.Game;

public sealed partial class BackEndManager
{
    private const double SecondsBetweenRepeats = 5;

    private static Unheard _unheard = new();

    /// <summary>What could not be sent, in the order in which it is made good.</summary>
    [Flags]
    public enum Transmission
    {
        None = 0, BestBackup = 1, Purchase = 2, Statistic = 4, Upgrade = 8, Account = 16, Setup = 32, WarResult = 64,
    }

    public Transmission transmissionError => _unheard.Lost;

    private void RepeatFailed()
    {
        // A lost purchase is not sent again: the whole profile has it.
        switch (_unheard.TakeNext())
        {
            case Transmission.None: break;
            case Transmission.BestBackup: SyncWithBackend(); break;
            case Transmission.Setup: UploadSetup(); break;
            case Transmission.WarResult: SendWarResult(); break;
            default: BackupAccount(); break;
        }
    }

    /// <summary>What the server has still to hear, and when it does. It outlives the scenes, which cut requests off.</summary>
    private sealed class Unheard
    {
        private long _changesTaken;
        private double _nextAt;

        /// <summary>
        /// What is ordered and not answered yet. The server's profile may have paid for it already: so long nobody compares the two, or
        /// sends again what was cut.
        /// </summary>
        public List<Order> Orders { get; } = [];

        /// <summary>What got lost, or has changed again on its way. One thing after the other is sent once more.</summary>
        public Transmission Lost { get; private set; }

        /// <summary>
        /// The profile has changed since the server last took it. It is sent after each sign-in, in each new scene and at the end.
        /// </summary>
        public bool HasProfile => UserSettings.Instance.daoManager.Changes != _changesTaken;

        /// <param name="changes">How far the profile had changed when it was sent.</param>
        public void ProfileTaken(long changes) => _changesTaken = changes;

        public void Add(Transmission lost) => Lost |= lost;

        /// <summary>At most one in some seconds, so that a server that comes back is not asked for everything at once.</summary>
        public Transmission TakeNext()
        {
            if (Lost == Transmission.None || Clock.Now < _nextAt) return Transmission.None;
            _nextAt = Clock.Now + SecondsBetweenRepeats;
            var next = (Transmission)((int)Lost & -(int)Lost);
            Lost &= ~next;
            return next;
        }

        /// <summary>The server has another one by now.</summary>
        public void ForgetProfile() => _changesTaken = 0;

        /// <summary>The player has signed in anew, perhaps as somebody else.</summary>
        public void BeginAnew()
        {
            Lost = Transmission.None;
            ForgetProfile();
        }
    }
}
