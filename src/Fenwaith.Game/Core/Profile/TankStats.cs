namespace Fenwaith.Game;

/// <summary>What one vehicle has been through. Each object reads the profile anew and must be saved.</summary>
public sealed class TankStats : BattleRecord
{
    public TankStats(int newTankID) : base(counts: 4)
    {
        tankID = newTankID;
        RestoreFromDaoString(UserSettings.Instance.ReadTankStats(newTankID));
    }

    public int tankID { get; }

    public string GetDaoString() => ToDaoString();
    public void SaveTankStats() => UserSettings.Instance.SaveTankStats(tankID, ToDaoString());
}
