using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using Newtonsoft.Json;

namespace Sdk.Tests.Contracts;

public class EveryTypeTests
{
    private static readonly Type[] Types = [.. typeof(Net.Vandrel.Services.Shared.AppId).Assembly.GetTypes()
        .Where(t => t.IsDefined(typeof(JsonConverterAttribute), inherit: false))];

    [Fact]
    public void Values_of_every_type_are_unchanged_after_writing_and_reading()
    {
        var faults = new List<string>();
        foreach (var type in Types)
            foreach (var made in type.IsAbstract && !type.IsInterface ? Sample.CasesOf(type) : [type])
            {
                try
                {
                    var value = Sample.Of(made);
                    var text = Wire.Write(type, value);
                    if (Likeness.Difference(value, Wire.Read(type, text)) is { } difference)
                        faults.Add($"{made}{difference} in {text}");
                }
                catch (Exception fault)
                {
                    faults.Add($"{made}: {fault.Message}");
                }
            }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Assert.True(Types.Length > 400, "Hardly any type was found.");
    }

    [Fact]
    public void Every_record_writes_all_its_members()
    {
        var faults = Types
            .Where(t => t is { IsAbstract: false, IsEnum: false } && t.GetMethod("From") == null)
            .Where(t => Newtonsoft.Json.Linq.JObject.Parse(Wire.Write(t, Sample.Of(t))).Count
                != t.GetProperties(BindingFlags.Public | BindingFlags.Instance).Length)
            .Select(t => t.FullName);
        Assert.Equal([], faults);
    }
}
