using Jitter2.Collision;

namespace Fenwaith.Engine;

/// <summary>Notifies the components of trigger volumes when colliders enter and leave them.</summary>
internal sealed class VolumeReports
{
    private readonly record struct Overlap(Collider Volume, Collider Other, long Step);

    private readonly Dictionary<(int, int), Overlap> _overlaps = [];
    private readonly List<(Collider Volume, Collider Other)> _nearbyPairs = [], _enteredPairs = [];
    private readonly List<(int, int)> _endedPairs = [];
    private long _step;

    /// <summary>Whether a collider is a volume that detects another one.</summary>
    public static bool CanDetect(Collider volume, Collider other) => volume.IsVolume && (!other.IsVolume || volume.DetectsVolumes);

    /// <summary>Adds two colliders whose bounding boxes overlap in this physics step, if one of them detects the other.</summary>
    public void AddNearby(Collider first, Collider second)
    {
        if (CanDetect(first, second)) _nearbyPairs.Add((first, second));
        if (CanDetect(second, first)) _nearbyPairs.Add((second, first));
    }

    /// <summary>Runs the callbacks after a physics step. They may create, disable and destroy anything.</summary>
    public void RunCallbacks()
    {
        UpdateOverlaps();
        foreach (var key in _endedPairs)
            if (_overlaps.Remove(key, out var pair)) Notify(pair.Volume, pair.Other, Callbacks.OnVolumeLeft);
        _endedPairs.Clear();
        foreach (var (volume, other) in _enteredPairs) Notify(volume, other, Callbacks.OnVolumeEntered);
        _enteredPairs.Clear();
    }

    private void UpdateOverlaps()
    {
        _step++;
        foreach (var (volume, other) in _nearbyPairs)
        {
            if (!AreOverlapping(volume, other)) continue;
            var key = (volume.Id, other.Id);
            if (!_overlaps.ContainsKey(key)) _enteredPairs.Add((volume, other));
            _overlaps[key] = new(volume, other, _step);
        }
        _nearbyPairs.Clear();
        // Sleeping colliders aren't tested, so a pair still counts as overlapping while both are asleep.
        foreach (var (key, pair) in _overlaps)
            if (pair.Step != _step && !(pair.Volume.Solids.AreAsleep && pair.Other.Solids.AreAsleep)) _endedPairs.Add(key);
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

    private static void Notify(Collider volume, Collider other, Callbacks callback)
    {
        if (!volume.IsLive) return;
        var components = volume.Node.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if ((component.OverriddenCallbacks & callback) == 0 || !component.IsLive) continue;
            try
            {
                if (callback == Callbacks.OnVolumeEntered) component.OnVolumeEntered(other);
                else component.OnVolumeLeft(other);
            }
            catch (Exception error) { Log.Exception(error, component); }
        }
    }
}
