namespace Fenwaith.Game;

/// <summary>Notices when a bot doesn't get closer to its destination, because it stands still or drives back and forth.</summary>
internal sealed class StuckDetector
{
    private readonly ProgressDetector _progress = new();
    private readonly SwayDetector _sway = new();

    public bool IsStuck => _sway.IsSwaying || _progress.HasStalled;

    /// <summary>Gives the bot time to begin driving.</summary>
    public void RestartTimer() => _progress.RestartTimer();

    /// <summary>Called when the bot has got a new path, and may have to turn around first.</summary>
    public void OnNewPath() => _progress.Restart();

    /// <summary>Called when the bot begins to free itself.</summary>
    public void OnEscape()
    {
        _sway.Restart();
        _progress.ForgetHeading();
    }

    public void Update(Node vehicleNode, Vector2? desiredDirection, TripStatus status)
    {
        _sway.Update(vehicleNode.Position, isUnderWay: status != TripStatus.NotDriving);
        if (status != TripStatus.Driving) RestartTimer();
        else if (!_sway.IsSwaying) _progress.Update(vehicleNode, desiredDirection);
    }

    /// <summary>Notices when a bot neither moves nor turns towards the direction in which it wants to drive.</summary>
    private sealed class ProgressDetector
    {
        /// <summary>A bot makes progress whenever it has moved this many metres.</summary>
        private const float MinMetres = 2;

        /// <summary>A turning bot makes progress whenever its alignment has grown by this much.</summary>
        private const float MinAlignmentGain = 0.15f;

        /// <summary>With a higher alignment than this, the bot should be driving, and no longer turning on the spot.</summary>
        private const float FullAlignment = 0.95f;

        /// <summary>Seconds without progress after which a bot is stuck: fewer if it already faces the desired direction.</summary>
        private const float MaxSeconds = 3, MaxAlignedSeconds = 2;

        private Vector3 _lastPosition;
        private double _lastProgressTime;

        /// <summary>Highest cosine of the angle between heading and desired direction since the bot last moved.</summary>
        private float _bestAlignment;

        /// <summary>Whether the bot has made no progress for too long.</summary>
        public bool HasStalled
        {
            get
            {
                var maxSeconds = _bestAlignment > FullAlignment ? MaxAlignedSeconds : MaxSeconds;
                return Clock.Now > _lastProgressTime + maxSeconds;
            }
        }

        public void RestartTimer() => _lastProgressTime = Clock.Now;
        public void ForgetHeading() => _bestAlignment = -1;

        public void Restart()
        {
            RestartTimer();
            ForgetHeading();
        }

        public void Update(Node vehicleNode, Vector2? desiredDirection)
        {
            if (Vector3.Distance(vehicleNode.Position, _lastPosition) > MinMetres)
            {
                _lastPosition = vehicleNode.Position;
                Restart();
                return;
            }

            // A vehicle that turns on the spot makes progress too.
            if (desiredDirection is not { } direction) return;
            var heading = Vector2.Normalize(Horizontal.Get(vehicleNode.Forward));
            var alignment = Vector2.Dot(Vector2.Normalize(direction), heading);
            if (alignment <= _bestAlignment + MinAlignmentGain) return;
            _bestAlignment = alignment;
            RestartTimer();
        }
    }

    /// <summary>Notices when a bot sways: it only drives back and forth.</summary>
    private sealed class SwayDetector
    {
        /// <summary>A bot sways if it stays within this many metres of one place.</summary>
        private const float Radius = 5;
        private const float MaxSeconds = 6;

        private Vector3 _centre;
        private double _startTime;

        public bool IsSwaying => Clock.Now > _startTime + MaxSeconds;

        public void Restart() => _startTime = Clock.Now;

        public void Update(Vector3 position, bool isUnderWay)
        {
            if (isUnderWay && Vector3.Distance(position, _centre) <= Radius) return;
            _centre = position;
            Restart();
        }
    }
}
