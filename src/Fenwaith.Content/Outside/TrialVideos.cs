namespace Fenwaith.Content;

/// <summary>Stands for an advertiser's videos as long as the game has none: a few seconds of waiting that say what they are.</summary>
public sealed class TrialVideos : IVideos
{
    private const int Skipped = 1, Finished = 2;

    public void Start(string gameId) { }
    public bool IsReady(string placement) => true;
    public void Show(string placement, Action<int> result) => TrialWindows.Play(isSeen => result(isSeen ? Finished : Skipped));
}
