namespace Fenwaith.Game;

/// <summary>What one weapon has been through, in the same form as a vehicle's record.</summary>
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
