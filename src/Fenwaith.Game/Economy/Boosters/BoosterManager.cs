namespace Fenwaith.Game;

/// <summary>Removes the boosters of a vehicle.</summary>
public sealed class BoosterManager(int tankId)
{
    public static string DaoKey(int tankId) => BoosterManagerUUI.DaoKey(tankId);
    public void DeleteAllBoosters() => UserSettings.Instance.daoManager.DeleteKey(DaoKey(tankId));
}
