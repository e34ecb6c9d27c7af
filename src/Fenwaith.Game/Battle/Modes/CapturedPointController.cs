namespace Fenwaith.Game;

/// <summary>
/// What one vehicle has taken of the base in which it stands. Its driver's machine counts, and tells the room. The others show what it
/// tells, as far as that can be true by what they have seen: nobody takes a base by leaving out his enemies' hits.
/// </summary>
/// <param name="taken">In percent, before this machine has seen it there.</param>
internal sealed class CapturedPointController(VehicleController vehicle, int taken)
{
    private const float PointCoef = 100, STEP_BY_HIT = 0.1f;

    /// <summary>The share that a vehicle may have taken before others see it in the base.</summary>
    private const float Ahead = 0.05f;

    /// <summary>
    /// Seconds in which all hits on a copy count as one: its driver may have got at once what comes here apart. By then he has told what they
    /// have cost him.
    /// </summary>
    private const double TellsHitWithin = 1.4;

    private int _seenHP = vehicle.CurrentHP, _sentPoints = taken;
    private double _hitIsToldAt;
    private bool _isDrivenHere = vehicle.IsLocal;

    /// <summary>By all that is seen here; of a copy it is the most that can be true.</summary>
    private float _counted = taken / PointCoef;

    public int PlayerId { get; } = vehicle.PlayerId;

    /// <summary>0 to 1.</summary>
    public float MyCapProgress
    {
        get
        {
            if (_isDrivenHere) return _counted;
            var most = Clock.Now < _hitIsToldAt ? _counted : _counted + Ahead;
            return Math.Min(most, RoomPropsManager.GetCapturePoints(PlayerId) / PointCoef);
        }
    }

    /// <summary>However many hits it has taken since the last look, they count as one.</summary>
    /// <param name="share">Of the base, which it wears down from one look to the next.</param>
    public void Look(VehicleController now, float share)
    {
        if (now.IsLocal) _counted = MyCapProgress; // it may be a bot that has just come to this machine
        _isDrivenHere = now.IsLocal;
        if (now.CurrentHP < _seenHP && Clock.Now >= _hitIsToldAt)
        {
            share -= STEP_BY_HIT;
            if (!_isDrivenHere) _hitIsToldAt = Clock.Now + TellsHitWithin;
        }
        _seenHP = now.CurrentHP;
        _counted = Math.Clamp(_counted + share, 0, 1);
        if (_isDrivenHere) Save();
    }

    /// <summary>It has left the base, or is destroyed.</summary>
    public void GiveBack()
    {
        _counted = 0;
        if (_isDrivenHere) Save();
    }

    /// <summary>The room needs the points for the results too.</summary>
    private void Save()
    {
        var points = (int)(_counted * PointCoef);
        if (points == _sentPoints) return;
        _sentPoints = points;
        RoomPropsManager.Instance?.SaveCapturePoints(PlayerId, points);
    }
}
