using Microsoft.Data.Sqlite;

namespace Fenwaith.Server;

/// <summary>
/// Keeps what it has been asked once ready for the next time: SQLite takes longer to read most statements than to carry them out. There are
/// few of them, since nothing that players send ever stands in their text.
/// </summary>
internal sealed class ReadyConnection(string place) : SqliteConnection(place)
{
    private readonly Dictionary<string, ReadyCommand> _ready = [];

    public SqliteCommand Prepare(string statement)
    {
        if (!_ready.TryGetValue(statement, out var command))
            _ready[statement] = command = new() { Connection = this, CommandText = statement };
        command.Transaction = Transaction;
        return command;
    }

    public override void Close()
    {
        foreach (var command in _ready.Values) command.End();
        _ready.Clear();
        base.Close();
    }

    private sealed class ReadyCommand : SqliteCommand
    {
        /// <summary>Whoever has used it is done with it, and it waits for the next.</summary>
        protected override void Dispose(bool disposing) { }

        public void End() => base.Dispose(disposing: true);
    }
}
