namespace Fenwaith.Game;

/// <summary>Mounts and removes the cannon of a vehicle. The player can mount each of their cannons on one vehicle only.</summary>
public sealed class CannonMount(UserSettings profile, int tankId)
{
    public static CannonMount OfSelectedVehicle => new(UserSettings.Instance, UserSettings.Instance.SelectedTankId);

    public bool Holds(int weaponId) => new TankUpgrades(tankId, profile.Store).MountedWeapons.CannonId == weaponId;

    /// <summary>Mounts a cannon. If the cannon is on another vehicle, the player has to confirm first.</summary>
    public void Mount(int weaponId, Action onMounted)
    {
        var otherVehicleIds = profile.OwnedVehicles.GetIds().Where(id => id != tankId);
        var previousVehicleId = otherVehicleIds.FirstOrDefault(id => new CannonMount(profile, id).Holds(weaponId));
        if (previousVehicleId == 0) MountNow();
        else MenuMessageWindow.Open()?.Show(SystemMessages.WeaponInUse, onYes: MoveHere, values: Tanks.Get(previousVehicleId).Name);

        void MoveHere()
        {
            new CannonMount(profile, previousVehicleId).Remove();
            MountNow();
        }

        void MountNow()
        {
            SetCannon(weaponId);
            onMounted();
        }
    }

    public void Remove() => SetCannon(MountedWeapons.NoWeaponId);

    private void SetCannon(int weaponId)
    {
        new TankUpgrades(tankId, profile.Store).MountedWeapons.CannonId = weaponId;
        profile.ItemReports.OnVehicleChanged(tankId);
    }
}
