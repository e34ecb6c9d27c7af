namespace Fenwaith.Game;

/// <summary>Battle statistics of one weapon, stored in the same format as those of a vehicle.</summary>
public sealed class WeaponStats : BattleRecord
{
    public WeaponStats(int weaponId) : base(totalCount: 4)
    {
        weaponID = weaponId;
        RestoreFromDaoString(UserSettings.Instance.ReadWeaponStats(weaponId));
    }

    public int weaponID { get; }

    public string GetDaoString() => ToDaoString();
    public void SaveTankStats() => UserSettings.Instance.SaveWeaponStats(weaponID, ToDaoString());
}
