using Microsoft.Data.Sqlite;

namespace Fenwaith.Server;

/// <summary>
/// A database connection that caches prepared statements, because SQLite takes longer to parse most of them than to run
/// them. The cache stays small, because the text of a statement never contains anything that players typed.
/// </summary>
internal sealed class CachingConnection(string connectionString) : SqliteConnection(connectionString)
{
    private readonly Dictionary<string, ReusableCommand> _commands = [];

    public SqliteCommand PrepareCommand(string statement)
    {
        if (!_commands.TryGetValue(statement, out var command))
            _commands[statement] = command = new() { Connection = this, CommandText = statement };
        command.Transaction = Transaction;
        return command;
    }

    public Transaction CreateTransaction() => new(PrepareCommand, isPostgres: false);

    public override void Close()
    {
        foreach (var command in _commands.Values) command.DisposePermanently();
        _commands.Clear();
        base.Close();
    }

    private sealed class ReusableCommand : SqliteCommand
    {
        /// <summary>Does nothing, because the command stays in the cache and will be used again.</summary>
        protected override void Dispose(bool disposing) { }

        public void DisposePermanently() => base.Dispose(disposing: true);
    }
}
