/*
 * Show fills a progress bar from a coroutine, and CountDown replaces the bar and the caption with
 * a number. The caller decides when each step happens and passes in the remaining time. The bar
 * only measures its own time, and starts nothing when it is full.
 */
namespace Fenwaith.Game;

/// <summary>Lists both teams before a battle, and counts down to the start once all players have arrived.</summary>
public sealed class WaitingPanel : Component
{
    private const float ProgressSeconds = 20; // then the countdown starts even if players are missing
    private const float ProgressInterval = 0.5f;

    public required Label Caption { get; init; }
    public required Label Countdown { get; init; }
    public required RoundedPanel ProgressBar { get; init; }
    public required TeamLists Teams { get; init; }

    public void Show()
    {
        Node.IsOn = true;
        // Reset before the coroutine begins, because its loop ends at once if the bar is still
        // full.
        ProgressBar.FillFraction = 0;
        Begin(FillProgressBar());
    }

    public void ShowTeams()
    {
        Teams.ShowTeams();
        Teams.Node.IsOn = true;
    }

    public void CountDown(float secondsLeft)
    {
        HideProgressBar();
        Caption.Node.IsOn = false;
        Countdown.Node.IsOn = true;
        Countdown.Text = StringCache.Instance.FormatCountdown(secondsLeft);
    }

    public void Hide()
    {
        HideProgressBar();
        Node.IsOn = false;
    }

    public void HideProgressBar() => ProgressBar.Node.Parent?.IsOn = false;

    private IEnumerator<Wait> FillProgressBar()
    {
        var startTime = Clock.Now;
        while (ProgressBar.FillFraction < 1)
        {
            yield return Wait.ForSeconds(ProgressInterval);
            if (!ProgressBar.Node.IsLive) yield break;
            // Taken from the clock, so that late wake-ups don't add up: 5 seconds after the start
            // give 0.25, and 20 or more end the loop.
            ProgressBar.FillFraction = (float)(Clock.Now - startTime) / ProgressSeconds;
        }
    }
}
