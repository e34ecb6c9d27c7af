using System.Text;

namespace Fenwaith.Game;

/// <summary>Reads and exports the catalogue's tables.</summary>
internal static class CatalogueTable
{
    /// <summary>Returns all public fields of a table's class. Call this below the last one: fields declared after the call are null.</summary>
    public static ImmutableArray<T> GetRows<T>(Type table)
    {
        var rows = table.GetFields()
            .Where(static field => field.FieldType == typeof(T))
            .OrderBy(static field => field.MetadataToken);
        return [.. rows.Select(static row => (T)row.GetValue(obj: null)!)];
    }

    /// <summary>Reads comma-separated text with one row per line: a name, an ID and whole numbers. Returns the rows by ID.</summary>
    /// <param name="path">Path of the text in the resource library. If there is no such text, there are no rows.</param>
    public static Dictionary<int, int[]> Read(string path, int columnCount)
    {
        var rows = new Dictionary<int, int[]>();
        foreach (var line in (Library.Find<string>(path) ?? "").Split('\n'))
        {
            var nameLength = line.IndexOf(',');
            if (nameLength <= 0) continue;
            var row = StringUtils.ToIntArrayByComma("0" + line[nameLength..], columnCount);
            rows[row[1]] = row;
        }
        return rows;
    }

    /// <summary>Creates an SQL script that updates a table of the developers' database, and saves it next to the player's files.</summary>
    /// <param name="table">Name of the table. Its ID column has the same name, followed by "Id".</param>
    public static void SaveSql(string table, IEnumerable<(int Id, (string Column, object Value)[] Values)> rows)
    {
        var sql = new StringBuilder();
        foreach (var (id, values) in rows)
        {
            var assignments = string.Join(", ", values.Select(static value => $"{value.Column} = {ToSqlLiteral(value.Value)}"));
            sql.Append(CultureInfo.InvariantCulture, $"UPDATE {table} SET {assignments} WHERE {table}Id = {id};\n");
        }
        Files.Write(table + ".sql", Encoding.UTF8.GetBytes(sql.ToString()));
        Log.Info($"SQL {table.ToUpperInvariant()} SAVED");

        static string ToSqlLiteral(object value) => value switch
        {
            string text => $"'{text.Replace("'", "''")}'",
            bool isTrue => isTrue ? "1" : "0",
            _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
        };
    }
}
