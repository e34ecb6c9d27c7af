namespace Fenwaith.Game;

/// <summary>
/// A carousel of items that can be upgraded: the cannons of the vehicle's league, or the four upgrade stages of another part. It turns
/// until the selected item is in front of the camera. One item is loaded per frame, the nearest first.
/// </summary>
public sealed partial class CameraPointController : Component, IRegistered
{
    private const string TurntablePath = "HANGAR/Turntable";
    private const float TurnPace = 6, MaxDegreesBetween = 40, Circle = 360;

    public static CameraPointController? Instance => Registry<CameraPointController>.Newest;

    /// <summary>The part of the carousel that turns. All items are children of this node.</summary>
    public required Node Ring { get; init; }

    /// <summary>Radius of the carousel in metres.</summary>
    public required float Radius { get; init; }

    private readonly List<UpgradeUIHub?> _hubs = [];
    private ImmutableArray<string> _paths = [];
    private ImmutableArray<int> _weapons = [];
    private readonly Dictionary<TankUpgradeEnum, int> _lastViewed = [];
    private TankUpgradeEnum _kind;
    private float _degreesBetween, _angle;

    /// <summary>The vehicle whose upgrades are on the carousel.</summary>
    public int TankId { get; private set; }
    public int Index { get; private set; }
    public int Count => _paths.Length;

    /// <summary>Id of the cannon at the front of the carousel. 0 if the carousel shows another kind of part.</summary>
    public int ActualWeaponID => _weapons.IsEmpty ? 0 : _weapons[Index];

    /// <summary>
    /// Index of the item that the player last viewed for this vehicle, among items of the same kind. Null if the player doesn't own that
    /// item: otherwise a click that was meant to upgrade a cannon could buy one.
    /// </summary>
    public int? LastViewedIndex => _lastViewed.TryGetValue(_kind, out var place) && IsOwned(place) ? place : null;

    private bool IsOwned(int place) => _weapons.IsEmpty || WeaponUpgrades.IsWeaponPurchased(_weapons[place]);

    public void ForgetLastViewed(TankUpgradeEnum kind) => _lastViewed.Remove(kind);

    /// <summary>Fills the carousel with the cannons of a vehicle's league.</summary>
    public void ShowWeapons(int tankId)
    {
        var league = Math.Max(TankManager.Instance.ResolveLeagueById(tankId), 1); // the first league shares its cannons with the next one
        _weapons = [.. WeaponManager.Instance.GetPrimaryWeaponLeagueIDList(league).OrderBy(WeaponManager.Instance.ResolveTierById)];
        Fill(TankUpgradeEnum.Weapon, tankId, [.. _weapons.Select(WeaponManager.Instance.ResolveWeaponIconResourcePathById)]);
    }

    /// <summary>Fills the carousel with the upgrade stages of a part that isn't a cannon.</summary>
    public void ShowStages(TankUpgradeEnum kind, int tankId)
    {
        _weapons = [];
        Fill(kind, tankId, [.. Enumerable.Range(1, UpgradableItem.Stages).Select(PathOf)]);

        string PathOf(int stage) => string.Create(CultureInfo.InvariantCulture, $"UPGRADES/{kind}/{tankId}/{stage}");
    }

    public int IndexOf(int weaponId) => Math.Max(_weapons.IndexOf(weaponId), 0);

    public void GoTo(int index, bool glides = true)
    {
        _lastViewed[_kind] = Index = Math.Clamp(index, 0, Count - 1);
        if (!glides) Ring.LocalAngles = new(0, _angle = Index * _degreesBetween, 0);
        for (var i = 0; i < _hubs.Count; i++) _hubs[i]?.IsInFront = i == Index;
    }

    private void Fill(TankUpgradeEnum kind, int tankId, ImmutableArray<string> paths)
    {
        if (tankId != TankId) _lastViewed.Clear();
        (_kind, TankId) = (kind, tankId);
        if (paths.SequenceEqual(_paths)) return;
        foreach (var hub in _hubs) hub?.Node.Destroy();
        _hubs.Clear();
        _hubs.AddRange(new UpgradeUIHub?[paths.Length]);
        _paths = paths;
        _degreesBetween = Math.Min(Circle / paths.Length, MaxDegreesBetween);
        foreach (var path in paths) Library.Prepare(path);
    }

    public override void Frame()
    {
        if (!Ring.IsLive) return;
        _angle = MathUtils.Lerp(_angle, Index * _degreesBetween, MathUtils.LerpFactor(TurnPace, Clock.Delta));
        Ring.LocalAngles = new(0, _angle, 0);
        for (var distance = 0; distance < Count; distance++)
            if (TryLoadItem(Index + distance) || TryLoadItem(Index - distance)) return;
    }

    private bool TryLoadItem(int index)
    {
        if (index < 0 || index >= Count) return false;
        if (_hubs[index] != null || !Library.IsPrepared(_paths[index])) return false;
        if (Library.Find<Template>(TurntablePath)?.Instantiate(Ring) is not { } turntable) return false;
        if (turntable.Get<UpgradeUIHub>() is not { } hub) return false;
        var (sine, cosine) = MathF.SinCos(index * _degreesBetween * MathF.PI / 180);
        turntable.LocalPosition = new(sine * Radius, 0, -cosine * Radius);
        turntable.LocalAngles = new(0, -index * _degreesBetween, 0);
        Library.Find<Template>(_paths[index])?.Instantiate(hub.Item);
        hub.IsInFront = index == Index;
        _hubs[index] = hub;
        return true;
    }
}
