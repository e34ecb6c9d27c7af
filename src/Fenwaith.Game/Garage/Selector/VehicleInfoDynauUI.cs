namespace Fenwaith.Game;

/// <summary>The page that compares the stats of the selected vehicle with those of another one.</summary>
public sealed class VehicleInfoDynauUI : HangarPage
{
    public static VehicleInfoDynauUI? Instance => Registry<VehicleInfoDynauUI>.NewestComponent;

    public required UserSettings Profile { get; init; }
    public required ComparedVehicle SelectedVehicle { get; init; }
    public required ComparedVehicle OtherVehicle { get; init; }
    public required IReadOnlyList<ComparedStat> Stats { get; init; }

    /// <summary>One marker for each vehicle. Only the marker of the compared vehicle is shown.</summary>
    public required IReadOnlyDictionary<int, Node> VehicleMarkers { get; init; }

    private int _otherVehicleId = Tanks.StarterId;

    protected override void OnOpened()
    {
        AudioController.Instance?.Play(Announcement.CompareVehicle);
        // Comparing a vehicle with itself is useless. Players compare vehicles to choose their next one, so this shows the first vehicle
        // that they don't own.
        if (_otherVehicleId != Profile.SelectedTankId) return;
        var otherVehicleIds = Tanks.PlayableTanks.Select(static tank => tank.Id).Where(tankId => tankId != _otherVehicleId);
        _otherVehicleId = otherVehicleIds.OrderBy(Profile.OwnedVehicles.Contains).First();
    }

    protected override void ShowValues()
    {
        var selectedId = Profile.SelectedTankId;
        SelectedVehicle.Setup(selectedId);
        OtherVehicle.Setup(_otherVehicleId);
        var ownStats = new VehicleSummary(Profile, selectedId).GetStats();
        var otherStats = new VehicleSummary(Profile, _otherVehicleId).GetStats();
        for (var i = 0; i < Stats.Count; i++) Stats[i].Show(ownStats[i], otherStats[i]);
        foreach (var (tankId, marker) in VehicleMarkers) marker.IsOn = tankId == _otherVehicleId;
    }

    public void Compare(int tankId)
    {
        _otherVehicleId = tankId;
        Refresh();
    }
}
