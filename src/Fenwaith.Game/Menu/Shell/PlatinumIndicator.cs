namespace Fenwaith.Game;

/// <summary>Shows how long the premium account lasts, or the number of premium battles. Hidden if there are none.</summary>
public sealed class PlatinumIndicator : Component
{
    private const int MinDaysToShow = 2;

    public required Label CountLabel { get; init; }

    /// <param name="remainingTime">The time left, or null without a premium account.</param>
    public void ShowRemainingTime(TimeSpan? remainingTime) =>
        Show(remainingTime >= TimeSpan.Zero ? FormatTimeLeft(remainingTime.Value) : "");

    public void ShowBattles(int battleCount) =>
        Show(battleCount > 0 ? UiText.PremiumBattles.Format(NumberFormatter.FormatGrouped(battleCount)) : "");

    private void Show(string text)
    {
        Node.IsOn = text != "";
        CountLabel.Text = text;
    }

    private static string FormatTimeLeft(TimeSpan remainingTime)
    {
        var days = ConvertUtils.TimeToDays(remainingTime.Ticks);
        return days < MinDaysToShow
            ? UiText.RemainingHours.Format(ConvertUtils.TimeToHours(remainingTime.Ticks))
            : UiText.RemainingDays.Format(days);
    }
}
