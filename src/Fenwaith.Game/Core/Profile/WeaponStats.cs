namespace Fenwaith.Game;

/// <summary>Statistics of one weapon, in the same format as a vehicle's.</summary>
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
