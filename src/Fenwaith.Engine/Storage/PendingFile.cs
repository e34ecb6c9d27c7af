namespace Fenwaith.Engine;

/// <summary>A file that still has to be written, or to be written again after a failure.</summary>
internal sealed class PendingFile(string name)
{
    private State _state;

    public string Name { get; } = name;

    /// <summary>The newest content, or null to delete the file. Each version has to be an array of its own.</summary>
    public byte[]? Content { get; private set; }

    /// <summary>Whether the last attempt to write the file has failed.</summary>
    public bool HasFailed => _state is State.WaitingForRetry or State.Retrying;
    public bool CanBeWritten => _state is State.New or State.Retrying;
    public bool IsFinished => _state == State.Finished;

    public void Replace(byte[]? content)
    {
        Content = content;
        AllowRetry();
    }

    /// <summary>Lets the next attempt begin, if the last one has failed.</summary>
    public void AllowRetry()
    {
        if (_state == State.WaitingForRetry) _state = State.Retrying;
    }

    /// <summary>Finishes the file, unless it has got new content in the meantime.</summary>
    public void MarkWritten(byte[]? writtenContent) => _state = IsNewest(writtenContent) ? State.Finished : State.New;

    /// <summary>Makes the next attempt wait, unless the file has got new content in the meantime.</summary>
    public void MarkFailed(byte[]? failedContent) =>
        _state = IsNewest(failedContent) ? State.WaitingForRetry : State.Retrying;

    private bool IsNewest(byte[]? content) => ReferenceEquals(Content, content);

    private enum State { New, WaitingForRetry, Retrying, Finished }
}
