namespace Fenwaith.Game;

/// <summary>Notices when a bot tries to drive somewhere, but doesn't get any closer.</summary>
internal sealed class StuckDetector
{
    /// <summary>
    /// A bot is stuck if it moves less than this many metres within <see cref="StuckSeconds"/>, unless it is still turning.
    /// </summary>
    private const float StuckRadius = 2;

    /// <summary>Seconds without progress after which a bot counts as stuck.</summary>
    private const float StuckSeconds = 3;

    /// <summary>
    /// A turning bot makes progress if the cosine between its heading and the desired direction grows by at least this much.
    /// </summary>
    private const float MinAlignmentGain = 0.15f;

    /// <summary>
    /// If the cosine between a bot's heading and the desired direction exceeds this, the bot should be driving, and no longer turning on
    /// the spot.
    /// </summary>
    private const float AlignedCosine = 0.95f;

    /// <summary>Seconds without progress after which a bot counts as stuck if it already faces the desired direction.</summary>
    private const float AlignedStuckSeconds = 2;

    /// <summary>A bot that only drives back and forth within this radius (in metres) is stuck too.</summary>
    private const float SwayRadius = 5;

    /// <summary>Seconds after which a bot that only drives back and forth counts as stuck.</summary>
    private const float SwaySeconds = 6;

    private Vector3 _lastPosition, _swayCentre;
    private double _lastProgressTime, _swayStartTime;

    /// <summary>
    /// Highest cosine between the bot's heading and the desired direction since the bot last moved. 1 means exactly the same direction.
    /// </summary>
    private float _bestAlignment;

    public bool IsStuck
    {
        get
        {
            var maxSeconds = _bestAlignment > AlignedCosine ? AlignedStuckSeconds : StuckSeconds;
            return IsSwaying || Clock.Now > _lastProgressTime + maxSeconds;
        }
    }

    private bool IsSwaying => Clock.Now > _swayStartTime + SwaySeconds;

    /// <summary>Gives the bot time to begin driving.</summary>
    public void GrantTime() => _lastProgressTime = Clock.Now;

    /// <summary>Starts over when the bot has moved on, or has got a new path and may have to turn around first.</summary>
    public void Restart()
    {
        GrantTime();
        _bestAlignment = -1;
    }

    /// <summary>Called when the bot begins to free itself.</summary>
    public void OnEscape()
    {
        _swayStartTime = Clock.Now;
        _bestAlignment = -1;
    }

    /// <param name="isUnderWay">Whether the bot has a destination.</param>
    /// <param name="isAwaitingPath">Whether the bot can't drive yet, because it doesn't have a path to the destination.</param>
    public void Update(Node vehicleNode, Vector2? desiredDirection, bool isUnderWay, bool isAwaitingPath)
    {
        if (!isUnderWay || Vector3.Distance(vehicleNode.Position, _swayCentre) > SwayRadius)
        {
            _swayCentre = vehicleNode.Position;
            _swayStartTime = Clock.Now;
        }
        if (!isUnderWay || isAwaitingPath) GrantTime();
        else if (!IsSwaying) UpdateProgress(vehicleNode, desiredDirection);
    }

    /// <summary>Checks whether the bot is moving, or still turning towards the desired direction.</summary>
    private void UpdateProgress(Node vehicleNode, Vector2? desiredDirection)
    {
        if (Vector3.Distance(vehicleNode.Position, _lastPosition) > StuckRadius)
        {
            _lastPosition = vehicleNode.Position;
            Restart();
            return;
        }
        if (desiredDirection is not { } direction) return;
        var heading = Vector2.Normalize(Horizontal.Get(vehicleNode.Forward));
        var alignment = Vector2.Dot(Vector2.Normalize(direction), heading);
        if (alignment <= _bestAlignment + MinAlignmentGain) return;
        _bestAlignment = alignment;
        GrantTime();
    }
}
