namespace Fenwaith.Game;

/// <summary>Older names for prices and durations, which depend neither on the kind of upgrade nor on its level.</summary>
public abstract class UpgradeRecord
{
    private protected UpgradeRecord() { }

    public DateTime StringToDate(string date) => UpgradeTime.Parse(date) ?? DateTime.MaxValue;
    public static string DateToString(DateTime date) => UpgradeTime.ToText(date);
    public float GetTimeForUpgrade(TankUpgradeEnum upgrade, int level, int price) => UpgradePrices.GetDurationMinutes(price);
    public float GetTimeForUpgradeNotRounded(TankUpgradeEnum upgrade, int level, int price) =>
        UpgradePrices.GetDurationSeconds(price) / 60f;
    public int GetGoldsForUpgrade(TimeSpan remainingTime, TankUpgradeEnum upgrade, int level, int time_in_sec) =>
        UpgradePrices.GetGoldPrice(remainingTime, time_in_sec);
    public int GetLevelStepSpeedUp(int level) => ExponentialPrices.GetStepSpeedUp(level);
    public float GetLevelStepTime(int level) => ExponentialPrices.GetStepTime(level);
}
