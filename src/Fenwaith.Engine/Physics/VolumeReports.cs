using Jitter2.Collision;

namespace Fenwaith.Engine;

/// <summary>Notifies the components of trigger volumes when colliders enter and leave them.</summary>
/// <remarks>In each step, it gets the pairs whose bounding boxes overlap, and compares those that really do with the last step's.</remarks>
internal sealed class VolumeReports
{
    private readonly record struct Overlap(Collider Volume, Collider Other, long LastSeenStep);

    private readonly Dictionary<(int VolumeId, int OtherId), Overlap> _overlaps = [];
    private readonly List<(Collider Volume, Collider Other)> _nearbyPairs = [], _enteredPairs = [];
    private readonly List<(int VolumeId, int OtherId)> _leftPairs = [];
    private long _step;

    public static bool CanDetect(Collider volume, Collider other) =>
        volume.IsVolume && (!other.IsVolume || volume.DetectsVolumes);

    /// <summary>Adds two colliders whose bounding boxes overlap in this physics step, if one of them detects the other.</summary>
    public void AddNearby(Collider first, Collider second)
    {
        if (CanDetect(first, second)) _nearbyPairs.Add((first, second));
        if (CanDetect(second, first)) _nearbyPairs.Add((second, first));
    }

    public void RunCallbacks()
    {
        UpdateOverlaps();
        foreach (var pair in _leftPairs)
            if (_overlaps.Remove(pair, out var overlap))
                Notify(overlap.Volume, Callbacks.OnVolumeLeft, overlap.Other, static (component, other) => component.OnVolumeLeft(other));
        _leftPairs.Clear();
        foreach (var (volume, enteringCollider) in _enteredPairs)
            Notify(volume, Callbacks.OnVolumeEntered, enteringCollider, static (component, other) => component.OnVolumeEntered(other));
        _enteredPairs.Clear();
    }

    private void UpdateOverlaps()
    {
        _step++;
        foreach (var (volume, other) in _nearbyPairs)
        {
            if (!AreOverlapping(volume, other)) continue;
            var pair = (volume.Id, other.Id);
            if (!_overlaps.ContainsKey(pair)) _enteredPairs.Add((volume, other));
            _overlaps[pair] = new(volume, other, _step);
        }
        _nearbyPairs.Clear();
        foreach (var (pair, overlap) in _overlaps)
        {
            // While both colliders sleep, they aren't tested, and still overlap.
            var areAsleep = overlap.Volume.Solids.AreAsleep && overlap.Other.Solids.AreAsleep;
            var hasEnded = overlap.LastSeenStep != _step && !areAsleep;
            if (hasEnded) _leftPairs.Add(pair);
        }
    }

    private static bool AreOverlapping(Collider first, Collider second)
    {
        foreach (var a in first.Solids.All)
            foreach (var b in second.Solids.All)
            {
                ref var dataA = ref a.RigidBody.Data;
                ref var dataB = ref b.RigidBody.Data;
                if (NarrowPhase.Overlap(a, b, dataA.Orientation, dataB.Orientation, dataA.Position, dataB.Position)) return true;
            }
        return false;
    }

    private static void Notify(Collider volume, Callbacks callback, Collider other, Action<Component, Collider> call)
    {
        if (volume.IsLive) volume.Node.CallComponents(callback, other, call);
    }
}
