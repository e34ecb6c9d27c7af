using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>What whoever runs the server may change while it runs: rows of the table "setting", sorted into scopes.</summary>
internal static class Settings
{
    public static Task<IReadOnlyList<(string Name, string Value)>> Of(Database database, string scope, string more = "") => database.Read(transaction =>
        transaction.Rows<(string Name, string Value)>("SELECT name, value FROM setting WHERE scope IN (@scope, @more) ORDER BY scope, name", new { scope, more }));
}
