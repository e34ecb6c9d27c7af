namespace Fenwaith.Game;

/// <summary>Battle statistics of one weapon, stored in the same format as those of a vehicle.</summary>
public sealed class WeaponStats : BattleRecord
{
    public WeaponStats(int newWeaponID) : base(counts: 4)
    {
        weaponID = newWeaponID;
        RestoreFromDaoString(UserSettings.Instance.ReadWeaponStats(newWeaponID));
    }

    public int weaponID { get; }

    public string GetDaoString() => ToDaoString();
    public void SaveTankStats() => UserSettings.Instance.SaveWeaponStats(weaponID, ToDaoString());
}
