namespace Fenwaith.Game;

/// <summary>Tables of the catalogue have a public field for each row, so that code can name it.</summary>
internal static class Table
{
    /// <summary>All rows in the order in which they stand there. Only the table itself may ask, below its last row.</summary>
    public static ImmutableArray<T> RowsOf<T>(Type table)
    {
        var rows = table.GetFields().Where(static field => field.FieldType == typeof(T)).OrderBy(static field => field.MetadataToken);
        return [.. rows.Select(static row => (T)row.GetValue(obj: null)!)];
    }
}
