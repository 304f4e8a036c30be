using System.Collections.Generic;
using System.Linq;

namespace Backend;

/// <content>Tables. Players' databases have them in the form of the day on which they began.</content>
public sealed partial class Database
{
    /// <summary>
    /// Makes the tables and indices that are missing. A column that has been added at the end of a table comes to the tables of
    /// older databases as well, with its default in every row.
    /// </summary>
    /// <param name="sql">Creates each only where it does not exist.</param>
    public void Define(string sql)
    {
        using var wanted = new Database(":memory:");
        wanted.Run(sql);
        foreach (var table in wanted.All<string>("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite%'"))
        {
            var known = Columns(table).ConvertAll(static column => column.Name);
            foreach (var (name, kind) in wanted.Columns(table).Where(column => known.Count > 0 && !known.Contains(column.Name)))
                Run($"ALTER TABLE {table} ADD COLUMN {name} {kind}");
        }

        Run(sql);
    }

    private List<(string Name, string Kind)> Columns(string table) => All(
        """
        SELECT name, type || iif("notnull", ' NOT NULL', '') || coalesce(' DEFAULT ' || dflt_value, '') FROM pragma_table_info(?1) ORDER BY cid
        """,
        static row => (row.GetString(0), row.GetString(1)),
        table);
}
