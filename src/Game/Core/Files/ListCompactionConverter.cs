using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Game;

/// <summary>
/// Writes a list of records as a table, whose first line names the columns. Long lists get much shorter that way. The
/// records must all have the same members.
/// </summary>
public sealed class ListCompactionConverter : JsonConverter
{
    public override bool CanConvert(Type objectType) =>
        objectType.IsGenericType && objectType.GetGenericTypeDefinition() == typeof(List<>)
        && objectType.GetGenericArguments()[0] is { IsClass: true } item && !item.IsAssignableTo(typeof(IEnumerable));

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        var records = ((IEnumerable)value!).Cast<object>().Select(record => JObject.FromObject(record, serializer)).ToList();
        var table = new JArray(records.Select(record => new JArray(record.PropertyValues())));
        if (records.Count > 0)
            table.Insert(0, new JArray(records[0].Properties().Select(property => property.Name)));
        table.WriteTo(writer);
    }

    public override object ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        var list = (IList)Activator.CreateInstance(objectType)!;
        var table = JArray.Load(reader);
        foreach (var row in table.Skip(1))
        {
            var record = new JObject(table[0].Select((name, column) => new JProperty((string)name!, row[column])));
            list.Add(record.ToObject(objectType.GetGenericArguments()[0], serializer));
        }

        return list;
    }
}
