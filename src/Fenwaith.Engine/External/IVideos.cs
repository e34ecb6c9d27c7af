namespace Fenwaith.Engine;

public enum VideoResult { Failed, Skipped, Watched }

/// <summary>Shows rewarded videos.</summary>
public interface IVideos
{
    void Start(string gameId);
    bool IsReady(string placement);
    void Show(string placement, Action<VideoResult> callback);
}
