namespace Fenwaith.Game;

// Large banners for the start and the result of a battle, and for events at flags and bases.
public sealed partial class GameGuiManager
{
    private const float SecondsOfFlagBanner = 3;

    /// <summary>Delay in seconds before the announcer comments on the result, because a comment on the captured flag comes first.</summary>
    private const float ResultVoiceDelay = 2;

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

    /// <param name="ctfGameResult">The result that a flag or base decided, or NA if neither did.</param>
    public void ShowResults(GameResultEnum gameResult, GameResultEnum ctfGameResult)
    {
        DeactivateMainBaseProgressbar();
        DeactivateSecondaryProgressbar();
        HideBanners();
        OtmLayer?.IsOn = false; // the names over the vehicles would overlap the result
        var voice = AudioController.Instance;
        var isByAim = gameResult == ctfGameResult;
        var isByFlag = isByAim && CtfManager.Instance is { Flags.IsEmpty: false };
        switch (gameResult)
        {
            case GameResultEnum.Victory:
                ShowResult(victory, victoryFlag, victoryTanks, isByAim);
                if (isByFlag) After(ResultVoiceDelay, () => voice?.PlayVictoryWithFlag());
                else voice?.PlayVictory();
                break;
            case GameResultEnum.Defeat:
                ShowResult(defeat, defeatFlag, defeatTanks, isByAim);
                if (isByFlag) After(ResultVoiceDelay, () => voice?.PlayDefeatWithFlag());
                else voice?.PlayDefeat();
                break;
            case GameResultEnum.Draw:
                draw?.IsOn = true;
                break;
        }
    }

    public void ShowFriendlyFlagStolen() => ShowFor(ctfFriendlyFlagStolen, SecondsOfFlagBanner);
    public void ShowEnemyFlagStolen() => ShowFor(ctfEnemyFlagStolen, SecondsOfFlagBanner);
    public void ShowDeliverTheFlag() => ShowFor(ctfDeliverTheFlag, SecondsOfFlagBanner);
    public void ShowFriendlyFlagReturned() => ShowFor(ctfFriendlyFlagReturned, SecondsOfFlagBanner);
    public void ShowNoFriendsFlag() => ShowFor(friendlyFlagMissing, SecondsOfFlagBanner);

    public void SetMyMainBaseProgress(float value) => MainBaseProgressbar?.SetMyProgressbar(value);
    public void SetEnemyMainBaseProgress(float value) => MainBaseProgressbar?.SetEnemyProgressbar(value);
    public void SetMySecondarynBaseProgress(float value) => SecondaryBaseProgressbar?.SetMyProgressbar(value);
    public void SetEnemySecondaryBaseProgress(float value) => SecondaryBaseProgressbar?.SetEnemyProgressbar(value);
    public void ActivateMainBaseProgressbar() => MainBaseProgressbar?.ActivateProgressbar();
    public void DeactivateMainBaseProgressbar() => MainBaseProgressbar?.DeactivateProgressbar();
    public void ActivateSecondaryProgressbar() => SecondaryBaseProgressbar?.ActivateProgressbar();
    public void DeactivateSecondaryProgressbar() => SecondaryBaseProgressbar?.DeactivateProgressbar();

    public void ActivateMyBaseAnimation() => UpdateBothBars(static bar => bar.SetWarrningAsMyBaseCaptured());
    public void DeactivateMyBaseAnimation() => UpdateBothBars(static bar => bar.DeactivateWarrningMyBaseCaptured());
    public void ActivateEnemyBaseAnimation() => UpdateBothBars(static bar => bar.SetWarrningAsEnemyBaseCaptured());
    public void DeactivateEnemyBaseAnimation() => UpdateBothBars(static bar => bar.DeactivateWarrningEnemyBaseCapture());

    private void UpdateBothBars(Action<BaseProgressbar> what)
    {
        if (MainBaseProgressbar != null) what(MainBaseProgressbar);
        if (SecondaryBaseProgressbar != null) what(SecondaryBaseProgressbar);
    }

    private static void ShowResult(Node? banner, Node? byAim, Node? byTanks, bool isByAim)
    {
        byAim?.IsOn = isByAim;
        byTanks?.IsOn = !isByAim;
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

    private void ShowFor(Node? banner, float seconds)
    {
        if (banner == null) return;
        banner.IsOn = true;
        After(seconds, () => banner.IsOn = false);
    }
}
