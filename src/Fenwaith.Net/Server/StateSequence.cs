namespace Fenwaith.Net;

/// <summary>
/// Numbers the states of a networked object. Each owner counts its own states, but the receivers need a number that keeps growing when the
/// owner changes.
/// </summary>
/// <param name="newestOwnNumber">The highest number that the object's owner has given to any state so far.</param>
internal sealed class StateSequence(int newestOwnNumber)
{
    /// <summary>How far one state can advance the number, which all owners share and none may exhaust.</summary>
    private const int MaxStep = 10;

    private int _ownersNumber = newestOwnNumber;

    /// <summary>The number under which clients get the newest state.</summary>
    public int Number { get; private set; }

    /// <summary>Advances the number for a new state. Returns false if a newer one has already arrived.</summary>
    public bool TryAdvance(int ownersNumber)
    {
        if (ownersNumber <= _ownersNumber) return false;
        Number += Math.Min(ownersNumber - _ownersNumber, MaxStep);
        _ownersNumber = ownersNumber;
        return true;
    }

    /// <param name="newestOwnNumber">The highest number that the new owner has given to any state so far.</param>
    public void ChangeOwner(int newestOwnNumber)
    {
        _ownersNumber = newestOwnNumber;
        // The object may jump, because the new owner sees it at a slightly different position. Skip some numbers, so that clients don't
        // take the jump for a very fast movement.
        Number += MaxStep;
    }
}
