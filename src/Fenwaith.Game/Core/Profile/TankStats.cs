namespace Fenwaith.Game;

/// <summary>
/// Battle statistics of one vehicle. Loaded from the profile on creation. Call <see cref="SaveTankStats"/> after changes.
/// </summary>
public sealed class TankStats : BattleRecord
{
    public TankStats(int tankId) : this(tankId, UserSettings.Instance) { }

    internal TankStats(int tankId, UserSettings profile) : base(totalCount: 4)
    {
        tankID = tankId;
        RestoreFromDaoString(profile.ReadTankStats(tankId));
    }

    public int tankID { get; }

    public string GetDaoString() => ToDaoString();
    public void SaveTankStats() => UserSettings.Instance.SaveTankStats(tankID, ToDaoString());
}
