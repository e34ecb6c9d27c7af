namespace Fenwaith.Net;

/// <summary>Numbers an object's states for their receivers, so that the number keeps growing when the owner changes.</summary>
internal sealed class StateSequence(int newestOwnNumber)
{
    private const int MaxStep = 10; // how far one state can advance the number, which all owners share and none may exhaust

    private int _ownersNumber = newestOwnNumber;

    public int Number { get; private set; }

    /// <summary>Advances the number for a new state. Returns false if a newer one has already arrived.</summary>
    public bool TryAdvance(int ownersNumber)
    {
        if (ownersNumber <= _ownersNumber) return false;
        Number += Math.Min(ownersNumber - _ownersNumber, MaxStep);
        _ownersNumber = ownersNumber;
        return true;
    }

    public void ChangeOwner(int newestOwnNumber)
    {
        _ownersNumber = newestOwnNumber;
        // The object may jump, because the new owner sees it at a slightly different position. Skip some numbers, so that clients don't
        // take the jump for a very fast movement.
        Number += MaxStep;
    }
}
