namespace Fenwaith.Game;

// Short names for prices and durations, which depend neither on the kind of upgrade nor on its level
public abstract partial class UpgradeRecord<TValue>
{
    public static string DateToString(DateTime date) => UpgradeTime.ToText(date);
    public float GetTimeForUpgrade(TankUpgradeEnum upgrade, int level, int price) => UpgradePrices.GetDurationMinutes(price);
    public float GetTimeForUpgradeNotRounded(TankUpgradeEnum upgrade, int level, int price) =>
        UpgradePrices.GetDurationSeconds(price) / 60f;
    public int GetGoldsForUpgrade(TimeSpan remainingTime, TankUpgradeEnum upgrade, int level, int time_in_sec) =>
        UpgradePrices.Golds(remainingTime, time_in_sec);
    public int GetLevelStepSpeedUp(int level) => ExponentialPrices.GetStepSpeedUp(level);
    public float GetLevelStepTime(int level) => ExponentialPrices.GetStepTime(level);
}
