using Jitter2.Collision;

namespace Fenwaith.Engine;

/// <summary>Notifies the components of trigger volumes when colliders enter and leave them.</summary>
/// <remarks>
/// In each step, it gets all pairs whose bounding boxes overlap. It finds those that really overlap, and compares them
/// with those of the last step.
/// </remarks>
internal sealed class VolumeReports
{
    private readonly record struct Overlap(Collider Volume, Collider Other, long LastSeenStep);

    private readonly Dictionary<(int VolumeId, int OtherId), Overlap> _overlaps = [];
    private readonly List<(Collider Volume, Collider Other)> _nearbyPairs = [], _enteredPairs = [];
    private readonly List<(int VolumeId, int OtherId)> _leftPairs = [];
    private long _step;

    public static bool CanDetect(Collider volume, Collider other) =>
        volume.IsVolume && (!other.IsVolume || volume.DetectsVolumes);

    /// <summary>Adds two colliders whose bounding boxes overlap in this step, if one detects the other.</summary>
    public void AddNearby(Collider first, Collider second)
    {
        if (CanDetect(first, second)) _nearbyPairs.Add((first, second));
        if (CanDetect(second, first)) _nearbyPairs.Add((second, first));
    }

    public void RunCallbacks()
    {
        UpdateOverlaps();
        foreach (var pair in _leftPairs)
            if (_overlaps.Remove(pair, out var overlap)) NotifyLeft(overlap.Volume, overlap.Other);
        _leftPairs.Clear();
        foreach (var (volume, other) in _enteredPairs) NotifyEntered(volume, other);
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
                var areOverlapping = NarrowPhase.Overlap(
                    a, b, dataA.Orientation, dataB.Orientation, dataA.Position, dataB.Position);
                if (areOverlapping) return true;
            }
        return false;
    }

    private static void NotifyLeft(Collider volume, Collider other) =>
        Notify(volume, Callbacks.OnVolumeLeft, other, static (component, other) => component.OnVolumeLeft(other));

    private static void NotifyEntered(Collider volume, Collider other) =>
        Notify(volume, Callbacks.OnVolumeEntered, other, static (component, other) => component.OnVolumeEntered(other));

    private static void Notify(Collider volume, Callbacks callback, Collider other, Action<Component, Collider> call)
    {
        if (volume.IsLive) volume.Node.CallComponents(callback, other, call);
    }
}
