namespace Fenwaith.Content;

/// <summary>Stands in for video adverts, with a window that explains this and closes by itself.</summary>
public sealed class TrialVideos : IVideos
{
    public void Start(string gameId) { }
    public bool IsReady(string placement) => true;
    public void Show(string placement, Action<VideoResult> result) =>
        TrialWindows.PlayVideo(isSeen => result(isSeen ? VideoResult.Watched : VideoResult.Skipped));
}
