namespace Fenwaith.Game;

/// <summary>Decides whether the player is ready for the platoon's next battle: they have to say so, and to stay on its page.</summary>
public sealed class PlatoonReadiness(Platoon platoon, ChatBan ban, ChatNotices notices)
{
    /// <summary>Called when the player presses the button that says that they are ready, or no longer are.</summary>
    public void Toggle()
    {
        if (!platoon.State.IsInPlatoon) return;
        if (ban.Reason is { } banReason) notices.ShowRefusal(banReason); // the teammate wouldn't be told
        else platoon.SetReadiness(platoon.State.IsReady ? Readiness.NotReady : Readiness.Ready);
    }

    /// <summary>After a battle, both players count as ready for the next one until they close the platoon's page.</summary>
    public void ResumeAfterBattle()
    {
        // The player is ready in the next frame, unless a window covers the page.
        if (platoon.State is { IsInPlatoon: true, IsReady: false }) platoon.SetReadiness(Readiness.Paused);
    }

    /// <param name="isPageOpen">Whether the player is on the platoon's page. If not, they may be busy elsewhere and aren't ready.</param>
    /// <param name="isPageCovered">Whether a window covers the page. The player isn't ready until it is closed.</param>
    public void Update(bool isPageOpen, bool isPageCovered)
    {
        if (platoon.State.IsInPlatoon)
        {
            if (platoon.State.Readiness == Readiness.NotReady || !isPageOpen) platoon.SetReadiness(Readiness.NotReady);
            else platoon.SetReadiness(isPageCovered ? Readiness.Paused : Readiness.Ready);
        }
        if (platoon.State.Stage is PlatoonStage.Alone or PlatoonStage.Invited || ban.Reason is not { } banReason) return;
        platoon.Disband(); // a banned player can't get ready, so the teammate would wait in vain
        notices.ShowNews(banReason);
    }
}
