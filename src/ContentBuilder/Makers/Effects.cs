using System.Text;

namespace Velmora.ContentBuilder;

/// <summary>
/// Effects by name: the line "Fx_Heal = heal, #8cf06a, 1.2" in effects/fight-effect.txt becomes the template Fx_Heal of the package
/// fight-effect, made of the kit's piece fx_heal in that colour and size.
/// </summary>
static class Effects
{
    [Maker]
    public static IEnumerable<Job> Make(Content content) => content.Files("effects", "*.txt").Select(file =>
        Job.Pack(Content.Name(file), [file, "pages/kit/effects.xml"], content.Recipe(file).Lines.Select(line =>
        {
            var (name, values) = line;
            if (!content.Text("pages/kit/effects.xml").Contains($"\"fx_{values[0]}\""))
                throw new FormatException($"{file}: {name} = {values[0]}, but the kit has no piece fx_{values[0]}");
            string Given(int place, string attribute) =>
                values.Length > place && values[place].Length > 0 ? $" {attribute}=\"{values[place]}\"" : "";
            return new Entry(name + ".xml",
                () => Encoding.UTF8.GetBytes($"<page><fx_{values[0]}{Given(1, "colour")}{Given(2, "scale")}/></page>"));
        })));
}
