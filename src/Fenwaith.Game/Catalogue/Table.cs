using System.Text;

namespace Fenwaith.Game;

/// <summary>Tables of the catalogue have a public field for each row, so that code can name it.</summary>
internal static class Table
{
    /// <summary>All rows in the order in which they stand there. Only the table itself may ask, below its last row.</summary>
    public static ImmutableArray<T> RowsOf<T>(Type table)
    {
        var rows = table.GetFields()
            .Where(static field => field.FieldType == typeof(T))
            .OrderBy(static field => field.MetadataToken);
        return [.. rows.Select(static row => (T)row.GetValue(obj: null)!)];
    }

    /// <summary>Rows of a text: a name, an id, whole numbers, with commas between them.</summary>
    /// <param name="path">Of the resource; without it there are none.</param>
    public static Dictionary<int, int[]> Read(string path, int columns)
    {
        var rows = new Dictionary<int, int[]>();
        foreach (var line in (Library.Find<string>(path) ?? "").Split('\n'))
        {
            var nameEnd = line.IndexOf(',');
            if (nameEnd <= 0) continue;
            var row = StringUtils.ToIntArrayByComma("0" + line[nameEnd..], columns);
            rows[row[1]] = row;
        }
        return rows;
    }

    /// <summary>Brings a table of the makers' database up to date, by a file beside the player's.</summary>
    /// <param name="table">Its ids stand in the column of its name and "Id".</param>
    public static void SaveSql(string table, IEnumerable<(int Id, (string Column, object Value)[] Values)> rows)
    {
        var sql = new StringBuilder();
        foreach (var (id, values) in rows)
        {
            var columns = string.Join(", ", values.Select(static value => $"{value.Column} = {Text(value.Value)}"));
            sql.Append(CultureInfo.InvariantCulture, $"UPDATE {table} SET {columns} WHERE {table}Id = {id};\n");
        }
        Files.Write(table + ".sql", Encoding.UTF8.GetBytes(sql.ToString()));
        Log.Info($"SQL {table.ToUpperInvariant()} SAVED");

        static string Text(object value) => value switch
        {
            string text => $"'{text.Replace("'", "''")}'",
            bool isSet => isSet ? "1" : "0",
            _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
        };
    }
}
