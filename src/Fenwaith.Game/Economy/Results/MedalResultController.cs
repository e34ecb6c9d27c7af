namespace Fenwaith.Game;

/// <summary>Shows the medals won in the battle, one after the other.</summary>
public sealed class MedalResultController : Component
{
    private const float MedalShowDelay = 0.5f;

    public required IReadOnlyList<Node> Medals { get; init; } // each plays its own animation when it appears
    public required Speaker Sound { get; init; }
    public Action? OnAllMedalsShown { get; set; } // called once all medals are visible, or immediately if there are none

    private int _shownMedalCount;

    public override void OnCreated()
    {
        foreach (var medal in Medals) medal.IsOn = false;
    }

    public void ShowMedals() => Begin(ShowAllMedals());

    public void ShowOne() => Begin(ShowNextMedal());

    private IEnumerator<Wait> ShowAllMedals()
    {
        while (_shownMedalCount < Medals.Count) yield return Wait.ForOperation(Begin(ShowNextMedal()));
        OnAllMedalsShown?.Invoke();
    }

    private IEnumerator<Wait> ShowNextMedal()
    {
        yield return Wait.ForSeconds(MedalShowDelay);
        while (ShopPanelController.Instance is { IsOpen: true }) yield return Wait.ForFrames(1);
        if (_shownMedalCount == Medals.Count) yield break;
        var medal = Medals[_shownMedalCount++];
        Log.Info("Medal: " + medal.Name);
        medal.IsOn = true;
        Sound.Play();
    }
}
