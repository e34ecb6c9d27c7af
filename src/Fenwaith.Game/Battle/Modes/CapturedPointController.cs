namespace Fenwaith.Game;

/// <summary>
/// How much one vehicle has captured of the base in which it stands. The client that drives the vehicle counts this and reports it to the
/// room. The others show the reported value only as far as it fits what they have seen, so nobody can capture a base by concealing hits.
/// </summary>
/// <param name="taken">Percent that the vehicle had captured before this client saw it in the base.</param>
internal sealed class CapturedPointController(VehicleController vehicle, int taken)
{
    private const float PointCoef = 100, STEP_BY_HIT = 0.1f;

    /// <summary>How much more a remote vehicle may report than was counted here: its driver sees it enter the base earlier.</summary>
    private const float Ahead = 0.05f;

    /// <summary>
    /// Seconds in which all hits on a remote vehicle count as one, because its driver may have received at once what arrives here
    /// separately. By then the driver has reported what the hits have cost.
    /// </summary>
    private const double TellsHitWithin = 1.4;

    private int _seenHP = vehicle.CurrentHP, _sentPoints = taken;
    private double _hitIsToldAt;
    private bool _isDrivenHere = vehicle.IsLocal;

    /// <summary>The share that this client has counted. For a remote vehicle, this is the most that can be true.</summary>
    private float _counted = taken / PointCoef;

    public int PlayerId { get; } = vehicle.PlayerId;

    /// <summary>The captured share of the base, from 0 to 1.</summary>
    public float MyCapProgress
    {
        get
        {
            if (_isDrivenHere) return _counted;
            var most = Clock.Now < _hitIsToldAt ? _counted : _counted + Ahead;
            return Math.Min(most, RoomPropsManager.GetCapturePoints(PlayerId) / PointCoef);
        }
    }

    /// <summary>Counts the progress since the last call, and however many hits the vehicle has taken meanwhile as one.</summary>
    /// <param name="share">The part of the base that a vehicle captures between two calls.</param>
    public void Look(VehicleController now, float share)
    {
        if (now.IsLocal) _counted = MyCapProgress; // this client may just have taken over a bot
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

    /// <summary>Resets the progress, because the vehicle has left the base or is destroyed.</summary>
    public void GiveBack()
    {
        _counted = 0;
        if (_isDrivenHere) Save();
    }

    /// <summary>Reports the progress to the room, which also needs it for the results.</summary>
    private void Save()
    {
        var points = (int)(_counted * PointCoef);
        if (points == _sentPoints) return;
        _sentPoints = points;
        RoomPropsManager.Instance?.SaveCapturePoints(PlayerId, points);
    }
}
