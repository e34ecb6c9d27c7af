namespace Fenwaith.Content;

/// <summary>
/// Stands in for video adverts until the game has some: a window that says what it stands for, and closes after a few seconds.
/// </summary>
public sealed class TrialVideos : IVideos
{
    private const int Skipped = 1, Finished = 2;

    public void Start(string gameId) { }
    public bool IsReady(string placement) => true;
    public void Show(string placement, Action<int> result) => TrialWindows.Play(isSeen => result(isSeen ? Finished : Skipped));
}
