using System.Collections.Concurrent;
using System.Data.Common;
using System.Reflection;

namespace Fenwaith.Server;

/// <summary>Sets the parameters of an SQL statement: "@nick" gets the value of the property "nick".</summary>
internal static class StatementParameters
{
    private static readonly ConcurrentDictionary<(string Statement, Type ValuesType), ImmutableArray<PropertyInfo>> _usedProperties = [];

    public static void Set(DbCommand command, string statement, object values)
    {
        var usedProperties = _usedProperties.GetOrAdd(
            (statement, values.GetType()), static key => FindUsedProperties(key.Statement, key.ValuesType));
        for (var i = 0; i < usedProperties.Length; i++)
        {
            // A command from the cache already has its parameters, in the same order.
            if (i == command.Parameters.Count) AddParameter(command, usedProperties[i].Name);
            command.Parameters[i].Value = usedProperties[i].GetValue(values) ?? DBNull.Value;
        }
    }

    private static void AddParameter(DbCommand command, string name)
    {
        var parameter = command.CreateParameter();
        parameter.ParameterName = "@" + name;
        command.Parameters.Add(parameter);
    }

    /// <summary>Finds the properties that a statement refers to, always in the same order, because commands are cached.</summary>
    private static ImmutableArray<PropertyInfo> FindUsedProperties(string statement, Type valuesType) =>
    [
        .. valuesType.GetProperties()
            .Where(property => IsParameterUsed(statement, "@" + property.Name))
            .OrderBy(static property => property.Name, StringComparer.Ordinal),
    ];

    private static bool IsParameterUsed(string statement, string name)
    {
        var index = -1;
        while ((index = statement.IndexOf(name, index + 1, StringComparison.Ordinal)) >= 0)
        {
            var end = index + name.Length;
            if (end == statement.Length || !char.IsLetterOrDigit(statement[end])) return true;
        }
        return false;
    }
}
