namespace Fenwaith.Game;

// Large banners for the start and the result of a battle, and for events at flags and bases.
public sealed partial class GameGuiManager
{
    private const float FlagBannerSeconds = 3;

    /// <summary>Delay in seconds before the announcer comments on the result, because a comment on the captured flag comes first.</summary>
    private const float ResultAnnouncementDelay = 2;

    public Node? start { get; init; }
    public Node? draw { get; init; }

    /// <summary>The banner for a victory. The reason is shown below it.</summary>
    public Node? victory { get; init; }

    /// <summary>The reason for a victory if a flag or base was captured.</summary>
    public Node? victoryFlag { get; init; }

    /// <summary>The reason for a victory if all enemies were destroyed.</summary>
    public Node? victoryTanks { get; init; }

    /// <summary>The banner for a defeat. The reason is shown below it.</summary>
    public Node? defeat { get; init; }

    /// <summary>The reason for a defeat if a flag or base was lost.</summary>
    public Node? defeatFlag { get; init; }

    /// <summary>The reason for a defeat if all vehicles of the player's team were destroyed.</summary>
    public Node? defeatTanks { get; init; }

    public Node? friendlyFlagMissing { get; init; }
    public Node? ctfFriendlyFlagReturned { get; init; }
    public Node? ctfFriendlyFlagStolen { get; init; }
    public Node? ctfEnemyFlagStolen { get; init; }
    public Node? ctfDeliverTheFlag { get; init; }

    public BaseProgressbar? MainBaseProgressbar { get; init; }
    public BaseProgressbar? SecondaryBaseProgressbar { get; init; }

    /// <param name="ctfGameResult">The result if a captured flag or base decided the battle, otherwise NA.</param>
    public void ShowResults(GameResultEnum gameResult, GameResultEnum ctfGameResult)
    {
        DeactivateMainBaseProgressbar();
        DeactivateSecondaryProgressbar();
        HideBanners();
        OtmLayer?.IsOn = false; // the names over the vehicles would overlap the result
        var announcer = AudioController.Instance;
        var isDecidedByObjective = gameResult == ctfGameResult;
        var isDecidedByFlag = isDecidedByObjective && CtfManager.Instance is { Flags.IsEmpty: false };
        switch (gameResult)
        {
            case GameResultEnum.Victory:
                ShowResult(victory, victoryFlag, victoryTanks, isDecidedByObjective);
                if (isDecidedByFlag) RunAfter(ResultAnnouncementDelay, () => announcer?.PlayVictoryWithFlag());
                else announcer?.PlayVictory();
                break;
            case GameResultEnum.Defeat:
                ShowResult(defeat, defeatFlag, defeatTanks, isDecidedByObjective);
                if (isDecidedByFlag) RunAfter(ResultAnnouncementDelay, () => announcer?.PlayDefeatWithFlag());
                else announcer?.PlayDefeat();
                break;
            case GameResultEnum.Draw:
                draw?.IsOn = true;
                break;
        }
    }

    public void ShowFriendlyFlagStolen() => ShowBriefly(ctfFriendlyFlagStolen, FlagBannerSeconds);
    public void ShowEnemyFlagStolen() => ShowBriefly(ctfEnemyFlagStolen, FlagBannerSeconds);
    public void ShowDeliverTheFlag() => ShowBriefly(ctfDeliverTheFlag, FlagBannerSeconds);
    public void ShowFriendlyFlagReturned() => ShowBriefly(ctfFriendlyFlagReturned, FlagBannerSeconds);
    public void ShowNoFriendsFlag() => ShowBriefly(friendlyFlagMissing, FlagBannerSeconds);

    public void SetMyMainBaseProgress(float progress) => MainBaseProgressbar?.SetMyProgressbar(progress);
    public void SetEnemyMainBaseProgress(float progress) => MainBaseProgressbar?.SetEnemyProgressbar(progress);
    public void SetMySecondarynBaseProgress(float progress) => SecondaryBaseProgressbar?.SetMyProgressbar(progress);
    public void SetEnemySecondaryBaseProgress(float progress) => SecondaryBaseProgressbar?.SetEnemyProgressbar(progress);
    public void ActivateMainBaseProgressbar() => MainBaseProgressbar?.ActivateProgressbar();
    public void DeactivateMainBaseProgressbar() => MainBaseProgressbar?.DeactivateProgressbar();
    public void ActivateSecondaryProgressbar() => SecondaryBaseProgressbar?.ActivateProgressbar();
    public void DeactivateSecondaryProgressbar() => SecondaryBaseProgressbar?.DeactivateProgressbar();

    public void ActivateMyBaseAnimation() => UpdateBothBars(static bar => bar.SetWarrningAsMyBaseCaptured());
    public void DeactivateMyBaseAnimation() => UpdateBothBars(static bar => bar.DeactivateWarrningMyBaseCaptured());
    public void ActivateEnemyBaseAnimation() => UpdateBothBars(static bar => bar.SetWarrningAsEnemyBaseCaptured());
    public void DeactivateEnemyBaseAnimation() => UpdateBothBars(static bar => bar.DeactivateWarrningEnemyBaseCapture());

    private void UpdateBothBars(Action<BaseProgressbar> updateBar)
    {
        if (MainBaseProgressbar != null) updateBar(MainBaseProgressbar);
        if (SecondaryBaseProgressbar != null) updateBar(SecondaryBaseProgressbar);
    }

    private static void ShowResult(Node? banner, Node? objectiveReason, Node? destructionReason, bool isDecidedByObjective)
    {
        objectiveReason?.IsOn = isDecidedByObjective;
        destructionReason?.IsOn = !isDecidedByObjective;
        banner?.IsOn = true;
    }

    private void HideBanners()
    {
        Node?[] banners =
        [
            start, draw, victory, defeat, friendlyFlagMissing,
            ctfFriendlyFlagReturned, ctfFriendlyFlagStolen, ctfEnemyFlagStolen, ctfDeliverTheFlag,
        ];
        foreach (var banner in banners) banner?.IsOn = false;
    }

    private void ShowBriefly(Node? banner, float seconds)
    {
        if (banner == null) return;
        banner.IsOn = true;
        RunAfter(seconds, () => banner.IsOn = false);
    }
}
